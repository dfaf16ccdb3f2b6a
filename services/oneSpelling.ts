const alike: [written: RegExp, one: string][] = [
  // `normalize()` splits letters from their marks, so this also removes hamza, madda and accents.
  [/[\u0300-\u036f\u0610-\u061a\u0640\u064b-\u065f\u0670ء'’‘`]/g, ''],
  [/ٱ/g, 'ا'],
  [/[ىی]/g, 'ي'],
  [/ک/g, 'ك'],
  [/ڤ/g, 'ف'],
  [/ة/g, 'ه'],
  // These two letters sound alike.
  [/ظ/g, 'ض'],
];

/** Normalizes a text for comparison: lower case, no vowel marks, and one form for each Arabic letter and each digit. */
export function oneSpelling(text: string): string {
  const taken = text.normalize('NFKD').toLowerCase();
  const digits = taken.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) % 16));
  return alike.reduce((spelling, [written, one]) => spelling.replace(written, one), digits);
}
