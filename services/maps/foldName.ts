// People write a name in many ways: with or without vowel signs and "the", with either kind of digits, and in English
// by ear. Folded, these are the same words.

const ONE_SPELLING: [RegExp, string][] = [
  // Taken apart by normalize(), a letter's hamza, madda and accents are signs as well.
  [/[\u0300-\u036f\u0610-\u061a\u0640\u064b-\u065f\u0670ء'’‘`]/g, ''],
  [/[^\p{L}\p{N}]+/gu, ' '],
  [/ٱ/g, 'ا'],
  [/[ىی]/g, 'ي'],
  [/ک/g, 'ك'],
  [/ة/g, 'ه'],
  [/(?<!\p{L})ال(?=\p{L})/gu, ''],
  [/\b(?:al|el|an|ar|as|ash|at|ath|ad|adh|az) /g, ''],
  [/\b(?:al|el)(?=[a-z]{2})/g, ''],
  [/[ei]+/g, 'i'],
  [/[ou]+/g, 'u'],
  [/([a-z])\1/g, '$1'],
  [/h\b/g, ''],
];

/** What people put before the name of a district, and the names here leave out. */
const KINDS = ['حي', 'district'];

/** The words of a name, or of what somebody typed. */
export function foldName(text: string): string[] {
  const taken = text.normalize('NFKD').toLowerCase();
  const digits = taken.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) % 16));
  const words = ONE_SPELLING.reduce((spelling, [written, one]) => spelling.replace(written, one), digits)
    .split(' ')
    .filter(Boolean);
  const names = words.filter((word) => !KINDS.includes(word));
  return names.length > 0 ? names : words;
}
