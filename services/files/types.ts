// Detects the type of a file from its first bytes. The file's name and the type given by the sender are ignored.

/** Number of bytes at the beginning of a file that `detectType` needs. */
export const signatureLength = 4096;

const unknownType = 'application/octet-stream';

const signatures: [type: string, bytes: RegExp][] = [
  ['image/jpeg', /^\xff\xd8\xff/],
  ['image/png', /^\x89PNG\r\n/],
  ['image/gif', /^GIF8[79]a/],
  ['image/webp', /^RIFF.{4}WEBP/s],
  ['image/bmp', /^BM.{4}\0{4}/s],
  ['image/avif', /^.{4}ftypavi[fs]/s],
  ['image/heic', /^.{4}ftyp(hei|hev|mif1|msf1)/s],
  ['audio/mp4', /^.{4}ftypM4[AB]/s],
  ['video/quicktime', /^.{4}ftypqt/s],
  ['video/3gpp', /^.{4}ftyp3g/s],
  ['video/mp4', /^.{4}ftyp/s],
  ['video/webm', /^.E\xdf\xa3/s],
  ['audio/wav', /^RIFF.{4}WAVE/s],
  ['audio/mpeg', /^(ID3|\xff[\xf2\xf3\xfa\xfb])/],
  ['audio/aac', /^\xff[\xf1\xf9]/],
  ['audio/ogg', /^OggS/],
  ['audio/amr', /^#!AMR/],
  ['application/pdf', /^%PDF-/],
  ['image/svg+xml', /^(\xef\xbb\xbf)?(\s|<\?xml[^>]*>|<!--((?!-->).)*-->|<!doctype svg[^>]*>)*<svg[\s>]/is],
];

export function detectType(head: Buffer): string {
  const text = head.toString('latin1');
  return signatures.find(([, bytes]) => bytes.test(text))?.[0] ?? unknownType;
}

/** Whether browsers may open files of this type. Others could run scripts there, so they can only be downloaded. */
export function canOpenInBrowser(type: string): boolean {
  return /^(image\/(?!svg)|audio\/|video\/|application\/pdf$)/.test(type);
}
