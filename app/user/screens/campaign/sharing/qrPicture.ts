import type { Campaign } from '#core/models/Campaign.ts';

/**
 * Returns the advertisement's QR code as a file for sharing. Undefined if it is missing or invalid. The file is a PNG, but
 * keep the ending ".jpg": other programs may expect this name.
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
