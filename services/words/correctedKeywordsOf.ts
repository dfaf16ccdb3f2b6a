// Tokenizes search texts. Misspelt and transliterated words are replaced with known ones: the vocabulary of the market
// and the names on the map.

import { cities, districts, landmarks, regions, roads } from '../maps/places.ts';
import { normalizeText } from '../normalizeText.ts';
import { describesProperty, keywordsOf, mainSpellingOf, marketWords, tagOf, tagTypeOf } from './marketWords.ts';
import { withoutPrefixLetter } from './tokenize.ts';

/** In characters. Nobody types that much, and processing a long pasted text would block all other requests. */
export const maxTextLength = 300;

/**
 * The words of a search text without stop words, with corrected spelling. `correctWord` checks words with an article,
 * and words that begin like "إيجار" (rent).
 */
export const correctedKeywordsOf = (text: string): string[] =>
  keywordsOf(text.slice(0, maxTextLength).replace(/(?<!\p{L})([بو]?ال|لل|(?=[إا]ي))\p{L}{3,}/gu, correctWord))
    .map(findKnownWord)
    .map(mainSpellingOf);

/** Returns a function that finds the first word after each match of `pattern`. */
export const wordsAfter = (pattern: RegExp) => (text: string) => {
  const [, ...parts] = text.split(pattern);
  return parts.flatMap((part) => correctedKeywordsOf(part)[0] ?? []);
};
/**
 * Finds the words after "near", "next to" and the like. The name of a district is treated as a landmark there: "قريبة
 * من الحرم" (near the Haram).
 */
export const landmarksIn = wordsAfter(
  /(?<!\p{L})[بو]?(?:ال)?(?:قرب|قريب[ةه]?|جنب|جانب|جوار|حول|near|close|next|around)(?!\p{L})/iu,
);

/**
 * Finds the first word of each name that the text calls a district: "سلامه" in "فيلا حي السلامة" (a villa in As Salamah
 * district). In English, "district" follows the name, so it is moved to the front.
 */
export const districtWordsIn = (text: string): string[] =>
  wordsAfterDistrict(normalizeText(text).replace(/(\p{L}+) (?:district|quarter)(?!\p{L})/gu, 'حي $1'));
const wordsAfterDistrict = wordsAfter(/(?<!\p{L})[بو]?(?:حي|[h7]ay)(?!\p{L})/u);

const landmarksAndRoads = [...landmarks, ...roads].map(({ properties }) => properties);
const placeWords = [...cities, ...districts, ...regions, ...landmarksAndRoads].flatMap(({ name_ar, name_en }) =>
  [name_ar, name_en].flatMap(keywordsOf),
);
const knownWords = [...new Set([...marketWords, ...placeWords])];
/** Whether a word is known, or is the beginning of a known word. */
const isKnown = (word: string) => tagOf(word) !== undefined || knownWords.some((name) => name.startsWith(word));

/**
 * Replaces unknown words with a kind of property that differs in one letter: "ستراحه للايجار" becomes "استراحه للايجار"
 * (rest house for rent).
 */
export const correctKinds = (text: string): string =>
  text.slice(0, maxTextLength).replace(/\p{L}{3,}/gu, (written) => {
    const [word = ''] = correctedKeywordsOf(written);
    return (!isKnown(word) && kinds.find((kind) => isOneLetterAway(word, kind))) || written;
  });
const kinds = marketWords.filter((word) => tagTypeOf(word) === 'is');

/**
 * Replaces an unknown word that differs in one letter from a known one. A word with an article is compared with
 * districts that sound alike: "الياسمن" is "الياسمين", but "الأسنان" (teeth) is not "الإسكان". Words without an article
 * are compared with "for sale" and "for rent": "للبيح" is "للبيع".
 */
function correctWord(written: string, prefix: string): string {
  const [word = ''] = keywordsOf(written).map(findKnownWord);
  const correction = prefix.endsWith('ال')
    ? districtWords.find((name) => isOneLetterAway(word, name) && soundsLike(word, name))
    : dealWords.find((deal) => isOneLetterAway(word, deal));
  return correction && !isKnown(word) ? `${prefix}${correction}` : written;
}
const dealWords = keywordsOf('إيجار بيع');
const districtWords = districts.flatMap(({ name_ar }) => keywordsOf(name_ar)).filter(({ length }) => length > 3);

function isOneLetterAway(one: string, other: string): boolean {
  const start = [...one].findIndex((letter, n) => letter !== other[n]);
  const [oneRest, otherRest] = [one.slice(start), other.slice(start)];
  const isReplaced = oneRest.slice(1) === otherRest.slice(1);
  const isAdded = oneRest.slice(1) === otherRest;
  const isMissing = oneRest === otherRest.slice(1);
  // Short words must also begin alike, because otherwise too many words would be one letter away.
  const isLikely = start > 1 || one.length > 4;
  return isLikely && (isReplaced || isAdded || isMissing);
}

/**
 * Finds the known word for a word with an attached preposition ("وصالة"), a doubled letter ("النرججس"), a wrong or
 * missing vowel ("apartmnt") or in Latin letters ("masba7"). Unknown words stay as they are, because they may be a name
 * or its beginning.
 */
function findKnownWord(word: string): string {
  const found = [word, withoutPrefixLetter(word), word.replace(/(?<=..)(.)\1/g, '$1')].find(isKnown);
  return (
    found ??
    wordsByFuzzyKey.get(fuzzyKeysOf(word).find((key) => wordsByFuzzyKey.has(key)) ?? '') ??
    wordsByConsonants.get(/[a-z]/.test(word) ? consonantsOf(word) : '') ??
    word
  );
}

/**
 * Returns keys for fuzzy matching. Two words share a key if they differ in one inner vowel, in "g", "j" and "q", or in
 * "ه" and "ا" at the end ("قرطبا" for "قرطبة"). These are common differences in names that are written by ear.
 */
function fuzzyKeysOf(word: string): string[] {
  if (word.length < 5) return [];
  const normalized = word.replace(/[jq]/g, 'g').replace(/ه$/, 'ا');
  const vowels = [...normalized.matchAll(/(?<=[a-z])[aiu](?=[a-z])/g)];
  return [normalized, ...vowels.map(({ index }) => normalized.slice(0, index) + normalized.slice(index + 1))];
}

/**
 * Known words by their fuzzy keys. If several names have the same key, the first one is used, which is in the largest
 * city.
 */
const wordsByFuzzyKey = new Map(knownWords.toReversed().flatMap((word) => fuzzyKeysOf(word).map((key) => [key, word])));

/** Groups of letters and digits that people use for the same sound. */
const soundGroups = 'تثطt6 جغقgjq8 حهh7 خكk5 دذضd سصزsz9 بb رr ع3 فf لl مm نn وw'.split(' ');

/**
 * The consonants of a word. In chats people write Arabic in Latin letters and digits, with varying vowels: "masba7",
 * "mafroosha". "w" and "و" are only consonants before a vowel.
 */
const consonantsOf = (word: string): string =>
  normalizeSounds(word.replace(/sh/g, 'ش').replace(/ه$|w(?![aiu])|و(?!ا)|[aiu2اي]/g, ''));

/** Replaces each letter with the first letter of its group in `soundGroups`, so that similar words become equal. */
const normalizeSounds = (word: string) =>
  word.replace(/./g, (letter) => soundGroups.find((group) => group.includes(letter))?.[0] ?? letter);

/**
 * Whether a word sounds like the name of a district: "النرجص" like "النرجس", "الياسمن" like "الياسمين". In names of up
 * to four letters, the vowels must match too, because they distinguish names: "النمر" is a family name, and "نمار" a
 * district.
 */
function soundsLike(word: string, district: string): boolean {
  const soundOf = (one: string) =>
    district.length > 4 ? consonantsOf(one.replace(/[اوي]/g, '')) : normalizeSounds(one);
  return soundOf(word) === soundOf(district);
}

/**
 * Arabic words by their consonants, to recognize them when they are typed in Latin letters. Words with only one or two
 * consonants are left out, because they sound like too many others.
 */
const wordsByConsonants = new Map(
  marketWords
    .filter((word) => describesProperty(word) && !/[a-z]/.test(word))
    .toReversed()
    .map((word) => [consonantsOf(word), word] as const)
    .filter(([consonants]) => consonants.length > 2),
);
