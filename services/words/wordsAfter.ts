// Finds the names that follow words such as "near" or "district" in a search text.

import { normalizeText } from '../normalizeText.ts';
import { correctedKeywordsOf } from './correctedKeywordsOf.ts';

/** Returns a function that finds the first keyword after each match of `pattern` in a text. */
export const wordsAfter = (pattern: RegExp) => (text: string) => {
  const [, ...parts] = text.split(pattern);
  return parts.flatMap((part) => correctedKeywordsOf(part)[0] ?? []);
};

/**
 * Finds the landmark after "near", "next to" and the like, as in "قريبة من الحرم" (near the Haram). A district after
 * these words is treated as a landmark too.
 */
export const landmarksIn = wordsAfter(
  /(?<!\p{L})[بو]?(?:ال)?(?:قرب|قريب[ةه]?|جنب|جانب|جوار|حول|near|close|next|around)(?!\p{L})/iu,
);

/**
 * Finds the first word of each name that the text calls a district: "سلامه" in "فيلا حي السلامة" (a villa in As Salamah
 * district). In English, "district" follows the name, so it is moved to the front.
 */
export const districtWordsIn = (text: string): string[] =>
  wordsAfterDistrict(normalizeText(text).replace(/(\p{L}+) (?:district|quarter|neighbou?rhood)(?!\p{L})/gu, 'حي $1'));
const wordsAfterDistrict = wordsAfter(/(?<!\p{L})[بو]?(?:حي|[h7]ay)(?!\p{L})/u);
