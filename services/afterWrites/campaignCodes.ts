import { generate } from 'lean-qr';
import { toPngBuffer } from 'lean-qr/extras/node_export';
import type { Trigger } from '../Services.ts';
import { refresh } from './refresh.ts';

/** A new advertisement gets a code that can be printed: whoever scans it opens the advertisement in the app. */
export const campaignCodes: Trigger = {
  name: 'campaignCodes',
  path: 'campaigns/{campaign}',
  async run(services, { path, at: { campaign }, before }) {
    if (before) return;
    // The app reads the id between the first "=" and the next one.
    const code = `${services.address}/?campaignId=${campaign}`;
    const image = Buffer.from(toPngBuffer(generate(code), { scale: 8 })).toString('base64');
    await refresh(services, path, async () => ({ qr_code: code, qr_image: image }));
  },
};
