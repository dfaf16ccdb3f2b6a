import type { Json } from '#wire/encoding.ts';
import { oneSpelling } from '../oneSpelling.ts';

const longest = 50;

export function wordsOf(text: string): string[] {
  return (oneSpelling(text).match(/[\p{L}\p{N}]+/gu) ?? []).map((word) => word.slice(0, longest));
}

/** Those of a record's value, which people find by its beginning, and without its prefix or article too. */
export function wordsIn(value: Json | undefined): string[] {
  if (value && typeof value === 'object') return Object.values(value).flatMap(wordsIn);
  const words = wordsOf(String(value ?? ''));
  return words.flatMap((word) => [word, word.replace(/^(?:rl00|ال)(?=..)/, '')]);
}
