import { generate } from 'lean-qr';
import { toPngBuffer } from 'lean-qr/extras/node_export';
import type { StoredMap } from '#wire/values.ts';
import type { Services, Trigger } from '../Services.ts';
import { refresh } from './refresh.ts';

/** A code that can be printed: whoever scans it opens the advertisement in the app. */
export function codeFor(campaign: string, { address }: Pick<Services, 'address'>): StoredMap {
  // The app reads the id between the first "=" and the next one.
  const code = `${address}/?campaignId=${campaign}`;
  // Sent to others it lies on any ground.
  const picture = Buffer.from(toPngBuffer(generate(code), { scale: 8, off: [255, 255, 255] }));
  return { qr_code: code, qr_image: picture.toString('base64') };
}

/** A new advertisement gets its code. */
export const campaignCodes: Trigger = {
  name: 'campaignCodes',
  path: 'campaigns/{campaign}',
  async run(services, { path, at: { campaign = '' }, before, after }) {
    if (before || after?.qr_code) return;
    await refresh(services, path, async ({ document }) => (document.qr_code ? {} : codeFor(campaign, services)));
  },
};
