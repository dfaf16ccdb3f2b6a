const alike: [written: RegExp, one: string][] = [
  // Taken apart by normalize(), a letter's hamza, madda and accents are signs as well.
  [/[\u0300-\u036f\u0610-\u061a\u0640\u064b-\u065f\u0670ء'’‘`]/g, ''],
  [/ٱ/g, 'ا'],
  [/[ىی]/g, 'ي'],
  [/ک/g, 'ك'],
  [/ڤ/g, 'ف'],
  [/ة/g, 'ه'],
  // They sound alike.
  [/ظ/g, 'ض'],
];

/** For comparing texts: in small letters, without vowel signs, with one form of each Arabic letter and of each digit. */
export function oneSpelling(text: string): string {
  const taken = text.normalize('NFKD').toLowerCase();
  const digits = taken.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) % 16));
  return alike.reduce((spelling, [written, one]) => spelling.replace(written, one), digits);
}
