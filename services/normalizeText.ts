const replacements: [pattern: RegExp, replacement: string][] = [
  // `normalize()` splits letters from their marks, so this also removes hamza, madda and accents.
  [/[\u0300-\u036f\u0610-\u061a\u0640\u064b-\u065f\u0670ء'’‘`]/g, ''],
  [/ٱ/g, 'ا'],
  [/[ىی]/g, 'ي'],
  [/ک/g, 'ك'],
  [/ڤ/g, 'ف'],
  [/ة/g, 'ه'],
  // These two letters sound alike, so people often write one instead of the other.
  [/ظ/g, 'ض'],
];

/** Normalizes a text for comparison: lower case, no vowel marks, and one form for each Arabic letter and each digit. */
export function normalizeText(text: string): string {
  const decomposed = text.normalize('NFKD').toLowerCase();
  const digits = decomposed.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) % 16));
  return replacements.reduce((result, [pattern, replacement]) => result.replace(pattern, replacement), digits);
}
