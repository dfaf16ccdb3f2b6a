import type { Json } from '#wire/encoding.ts';
import type { Hit } from '#wire/search.ts';
import { isSmall, markOf } from '../marketWords.ts';
import { bareWord, withoutLetter, wordsOf } from '../tokenize.ts';
import type { IndexDefinition } from './indexes.ts';

/**
 * Everything that a typed text can match: the words of a hit's texts, and the marks of these words (`marketWords.ts`).
 * Marks from structured fields take precedence: if these fields state the kind of property, a kind that is mentioned in
 * a text is only a feature. A villa whose description mentions a flat has the marks "is:فيلا" and "has:شقه".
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

/**
 * All forms of each word, with and without article and prefix letter, because words are also found by their beginning:
 * both "الن" and "نر" find "النرجس".
 */
const wordForms = (text: string) =>
  wordsOf(text).flatMap((word) => (isSmall(word) ? [] : [word, bareWord(word), withoutLetter(bareWord(word))]));

const textsIn = (value: Json): string[] =>
  value && typeof value === 'object' ? Object.values(value).flatMap(textsIn) : [String(value ?? '')];
