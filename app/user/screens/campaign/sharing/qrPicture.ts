import type { Campaign } from '#core/models/Campaign.ts';

/**
 * Returns the advertisement's QR code as a file for sharing. Undefined if it is missing or invalid. The form of the
 * file name is fixed, so it ends in ".jpg" although the content is a PNG.
 */
export function qrPicture({ qrImage, campaignNumber }: Campaign): File | undefined {
  if (!qrImage) return undefined;
  try {
    const bytes = Uint8Array.from(atob(qrImage), (character) => character.charCodeAt(0));
    return new File([bytes], `${campaignNumber}.jpg`, { type: 'image/png' });
  } catch {
    return undefined;
  }
}
