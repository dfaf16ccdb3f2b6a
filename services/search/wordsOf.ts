import type { Json } from '#wire/encoding.ts';

/** Letter forms, vowel signs and the kind of digits make no difference. */
const oneSpelling: [written: RegExp, alike: string][] = [
  // Taken apart by normalize(), a letter's hamza, madda and accents are signs as well.
  [/[\u0300-\u036f\u0610-\u061a\u0640\u064b-\u065f\u0670ء]/g, ''],
  [/ٱ/g, 'ا'],
  [/[ىی]/g, 'ي'],
  [/ک/g, 'ك'],
  [/ة/g, 'ه'],
];

const longest = 50;

export function wordsOf(text: string): string[] {
  const taken = text.normalize('NFKD').toLowerCase();
  const digits = taken.replace(/[٠-٩۰-۹]/g, (digit) => String(digit.charCodeAt(0) % 16));
  const alike = oneSpelling.reduce((spelling, [written, one]) => spelling.replace(written, one), digits);
  return (alike.match(/[\p{L}\p{N}]+/gu) ?? []).map((word) => word.slice(0, longest));
}

/** Those of a record's value, which people find by its beginning, and without its prefix or article too. */
export function wordsIn(value: Json | undefined): string[] {
  if (value && typeof value === 'object') return Object.values(value).flatMap(wordsIn);
  const words = wordsOf(String(value ?? ''));
  return words.flatMap((word) => [word, word.replace(/^(?:rl00|ال)(?=..)/, '')]);
}
