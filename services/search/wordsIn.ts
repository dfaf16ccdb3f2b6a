import type { Json } from '#wire/encoding.ts';
import type { Hit } from '#wire/search.ts';
import { isSmall, markOf } from '../marketWords.ts';
import { bareWord, withoutLetter, wordsOf } from '../wordsOf.ts';
import type { IndexDefinition } from './indexes.ts';

/**
 * What typed words find a hit by: the words of its texts, and marks of what they name. Where the hit says itself what it is, a
 * kind of home that a text speaks of is only something that it has.
 */
export function wordsIn(hit: Hit, { textsOf, namesOf, says }: IndexDefinition): string[] {
  const own = says?.(hit) ?? [];
  const said = new Set(own.map((mark) => mark.split(':')[0]));
  const words = textsOf(hit).flatMap(textsIn).flatMap(wordForms);
  const named = [...new Set(words.flatMap((word) => markOf(word) ?? []))];
  return [
    ...own,
    ...named.filter((mark) => !said.has(mark.split(':')[0])),
    ...named.flatMap((mark) => (mark.startsWith('is:') ? mark.replace('is:', 'has:') : [])),
    ...new Set([...namesOf(hit).flatMap(textsIn).flatMap(wordForms), ...words]),
  ];
}

/** All of them, for what is found by its beginning: of "النرجس" that can be "الن" or "نر". */
const wordForms = (text: string) =>
  wordsOf(text).flatMap((word) => (isSmall(word) ? [] : [word, bareWord(word), withoutLetter(bareWord(word))]));

const textsIn = (value: Json): string[] =>
  value && typeof value === 'object' ? Object.values(value).flatMap(textsIn) : [String(value ?? '')];
