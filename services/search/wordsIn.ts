import type { Json } from '#wire/encoding.ts';
import type { Hit } from '#wire/search.ts';
import { markOf } from '../marketWords.ts';
import { wordForms } from '../wordsOf.ts';
import type { IndexDefinition } from './indexes.ts';

/**
 * What typed words find a hit by: the words of its texts, and marks of what they name. Where the hit says itself what it is, a
 * kind of home that a text speaks of is only something that it has.
 */
export function wordsIn(hit: Hit, { texts, says }: IndexDefinition): string[] {
  const own = says?.(hit) ?? [];
  const words = [...new Set(texts.flatMap((key) => textsIn(hit[key])).flatMap(wordForms))];
  const named = [...new Set(words.flatMap((word) => markOf(word) ?? []))];
  const isKind = (mark: string) => /^(is|for):/.test(mark);
  return [
    ...own,
    ...named.filter((mark) => !(isKind(mark) && own.some(isKind))),
    ...named.flatMap((mark) => (mark.startsWith('is:') ? mark.replace('is:', 'has:') : [])),
    ...words,
  ];
}

const textsIn = (value: Json | undefined): string[] =>
  value && typeof value === 'object' ? Object.values(value).flatMap(textsIn) : [String(value ?? '')];
