import type { Json } from '#wire/encoding.ts';
import { kindWords, sameOffer } from '../marketWords.ts';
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

/** They join the others, and stand only in what was written in their language. */
const smallWords = [...kindWords, 'في', 'مع', 'in', 'for', 'with'];

/** What an entry has to hold for somebody who types these words, as the database asks for it. */
export function questionFor(words: string[]): string {
  const telling = words.filter((word) => !smallWords.includes(word));
  return (telling.length > 0 ? telling : words)
    .map((word) => {
      const same = sameOffer(word.replace(/^ال/, ''));
      // Land can be fit for "مستودعًا", a warehouse.
      if (same) return `(${same.flatMap((one) => [one, `${one}ا`]).join(' | ')})`;
      // "بجدة" is "in Jeddah", "وصالة" is "and a living room".
      return /^[بو].{3}/.test(word) ? `(${word}:* | ${word.slice(1)}:*)` : `${word}:*`;
    })
    .join(' & ');
}
