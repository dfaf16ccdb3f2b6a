import { generate } from 'lean-qr';
import { toPngBuffer } from 'lean-qr/extras/node_export';
import type { StoredMap } from '#wire/values.ts';
import type { Services, Trigger } from '../Services.ts';
import { refresh } from './refresh.ts';

/** Returns a QR code that opens the advertisement in the app, as text and as a picture for printing. */
export function qrCodeFields(campaign: string, { address }: Pick<Services, 'address'>): StoredMap {
  // Add no other parameters, because the app takes everything after the "=" as the id.
  const code = `${address}/?campaignId=${campaign}`;
  // A white background keeps the picture readable wherever it is shared.
  const picture = Buffer.from(toPngBuffer(generate(code), { scale: 8, off: [255, 255, 255] }));
  return { qr_code: code, qr_image: picture.toString('base64') };
}

/** Adds a QR code to new advertisements. */
export const campaignCodes: Trigger = {
  name: 'campaignCodes',
  path: 'campaigns/{campaign}',
  async run(services, { path, params: { campaign = '' }, before, after }) {
    if (before || after?.qr_code) return;
    await refresh(services, path, async ({ document }) => (document.qr_code ? {} : qrCodeFields(campaign, services)));
  },
};
