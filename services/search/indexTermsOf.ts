import type { Json } from '#wire/encoding.ts';
import type { Hit } from '#wire/search.ts';
import { isStopWord, tagOf } from '../words/marketWords.ts';
import { tokenize, withoutArticle, withoutPrefixLetter } from '../words/tokenize.ts';
import type { IndexDefinition } from './indexes.ts';

/**
 * Returns everything that a search text can match: the words of a document's texts, and their tags (`marketWords.ts`).
 * If a field states the kind of property, other kinds in the texts become features: a villa whose description mentions
 * a flat has the tags "is:فيلا" (villa) and "has:شقه" (flat).
 */
export function indexTermsOf(hit: Hit, { textsOf, namesOf, fieldTagsOf }: IndexDefinition): string[] {
  const fieldTags = fieldTagsOf?.(hit) ?? [];
  const fieldTagTypes = new Set(fieldTags.map((tag) => tag.split(':')[0]));
  const words = textsOf(hit).flatMap(textsIn).flatMap(wordForms);
  const textTags = [...new Set(words.flatMap((word) => tagOf(word) ?? []))];
  return [
    ...fieldTags,
    ...textTags.filter((tag) => !fieldTagTypes.has(tag.split(':')[0])),
    ...textTags.flatMap((tag) => (tag.startsWith('is:') ? tag.replace('is:', 'has:') : [])),
    ...new Set([...namesOf(hit).flatMap(textsIn).flatMap(wordForms), ...words]),
  ];
}

/**
 * All forms of each word, with and without article and prefix letter, because words are also found by their beginning:
 * "الن" finds "النرجس" (Al Narjis), and "نر" finds it too.
 */
const wordForms = (text: string) =>
  tokenize(text).flatMap((word) =>
    isStopWord(word) ? [] : [word, withoutArticle(word), withoutPrefixLetter(withoutArticle(word))],
  );

const textsIn = (value: Json): string[] =>
  value && typeof value === 'object' ? Object.values(value).flatMap(textsIn) : [String(value ?? '')];
