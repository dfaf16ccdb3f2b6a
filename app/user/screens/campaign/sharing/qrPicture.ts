import type { Campaign } from '#core/models/Campaign.ts';

/** The picture of a campaign's code, as it is sent. Absent when there is none that can be read. */
export function qrPicture({ qrImage, campaignNumber }: Campaign): File | undefined {
  if (!qrImage) return undefined;
  try {
    const bytes = Uint8Array.from(atob(qrImage), (character) => character.charCodeAt(0));
    return new File([bytes], `${campaignNumber}.jpg`, { type: 'image/png' });
  } catch {
    return undefined;
  }
}
