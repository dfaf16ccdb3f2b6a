// Tokenizes search texts, and corrects the spelling of their words. Misspelt words, and Arabic words in Latin letters,
// are replaced with words of the property market (`marketWords.ts`) or names on the map.

import { cities, districts, landmarks, regions, roads } from '../maps/places.ts';
import { describesProperty, keywordsOf, mainSpellingOf, marketWords, tagOf, tagTypeOf } from './marketWords.ts';
import { withoutPrefixLetter } from './tokenize.ts';

/** Maximum length of a search text. Only pasted texts are longer, and processing them would block other requests. */
export const maxTextLength = 300;

/**
 * Returns the words of a search text with corrected spelling and without stop words. `findKnownWord` corrects all
 * words. `correctWord` corrects more mistakes, but only in words whose beginning suggests a district, "rent" or "sale",
 * because any other unknown word may be a name.
 */
export const correctedKeywordsOf = (text: string): string[] =>
  keywordsOf(text.slice(0, maxTextLength).replace(/(?<!\p{L})([بو]?ال|لل|(?=[إا]ي))\p{L}{3,}/gu, correctWord))
    .map(findKnownWord)
    .map(mainSpellingOf);

const landmarksAndRoads = [...landmarks, ...roads].map(({ properties }) => properties);
const placeWords = [...cities, ...districts, ...regions, ...landmarksAndRoads].flatMap(({ name_ar, name_en }) =>
  [name_ar, name_en].flatMap(keywordsOf),
);
const knownWords = [...new Set([...marketWords, ...placeWords])];
/** Whether a word is known, or is the beginning of a known word. */
const isKnown = (word: string) => tagOf(word) !== undefined || knownWords.some((name) => name.startsWith(word));

/**
 * Corrects misspelt kinds of property. An unknown word is replaced if it differs in only one letter from the word for a
 * kind: "ستراحه للايجار" becomes "استراحه للايجار" (rest house for rent).
 */
export const correctKinds = (text: string): string =>
  text.slice(0, maxTextLength).replace(/\p{L}{3,}/gu, (written) => {
    const [word = ''] = correctedKeywordsOf(written);
    return (!isKnown(word) && kinds.find((kind) => isOneLetterAway(word, kind))) || written;
  });
const kinds = marketWords.filter((word) => tagTypeOf(word) === 'is');

/**
 * Corrects an unknown word that differs in one letter from a known one.
 *
 * - A word with the article "ال" may become the name of a district that sounds alike: "الياسمن" becomes "الياسمين" (Al
 *   Yasmin), but "الأسنان" (teeth) does not become "الإسكان" (Al Iskan).
 * - A word that begins with "لل" (for) or "إي" may become "إيجار" (rent) or "بيع" (sale): "للبيح" becomes "للبيع" (for
 *   sale).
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
  // Short words must also begin with the same letters, because otherwise too many words would be one letter away.
  const isLikely = start > 1 || one.length > 4;
  return isLikely && (isReplaced || isAdded || isMissing);
}

/**
 * Finds the known word that the user means. The typed word can have:
 *
 * - an attached preposition or "and", such as "وصالة" (and a living room),
 * - a doubled letter, such as "النرججس" for the district "النرجس" (Al Narjis),
 * - a wrong or missing vowel, such as "apartmnt",
 * - Latin letters, such as "masba7" for "مسبح" (pool).
 *
 * Unknown words stay as they are, because they may be a name or its beginning.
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
 * Returns keys for fuzzy matching. Two words that share a key are treated as spellings of the same word. They may
 * differ in:
 *
 * - one vowel inside the word, which is different or missing (`tokenize` leaves only "a", "i" and "u"),
 * - "g", "j" or "q" for the same sound,
 * - "ة" (normalized to "ه") or "ا" at the end, as in "قرطبة" and "قرطبا" (Qurtubah).
 */
function fuzzyKeysOf(word: string): string[] {
  if (word.length < 5) return [];
  const normalized = word.replace(/[jq]/g, 'g').replace(/ه$/, 'ا');
  const vowels = [...normalized.matchAll(/(?<=[a-z])[aiu](?=[a-z])/g)];
  return [normalized, ...vowels.map(({ index }) => normalized.slice(0, index) + normalized.slice(index + 1))];
}

/** Known words by their fuzzy keys. If several words have the same key, the first one in `knownWords` is used. */
const wordsByFuzzyKey = new Map(knownWords.toReversed().flatMap((word) => fuzzyKeysOf(word).map((key) => [key, word])));

/** Groups of letters and digits that people use for the same sound. */
const soundGroups = 'تثطt6 جغقgjq8 حهh7 خكk5 دذضd سصزsz9 بb رr ع3 فf لl مm نn وw'.split(' ');

/**
 * Returns the consonants of a word. They are compared to recognize Arabic words in Latin letters, because people write
 * the vowels in many ways: "mafroosha" or "mfrosha" for "مفروشة" (furnished). "w" and "و" are only consonants if a
 * vowel follows.
 */
const consonantsOf = (word: string): string =>
  normalizeSounds(word.replace(/sh/g, 'ش').replace(/ه$|w(?![aiu])|و(?!ا)|[aiu2اي]/g, ''));

/** Replaces each letter with the first letter of its group in `soundGroups`, so that similar words become equal. */
const normalizeSounds = (word: string) =>
  word.replace(/./g, (letter) => soundGroups.find((group) => group.includes(letter))?.[0] ?? letter);

/**
 * Whether a word sounds like the name of a district, as "النرجص" sounds like "النرجس" (Al Narjis). In names of up to
 * four letters, the vowels must match too, because short names often differ only in them: "النمر" (An Nimr) is a family
 * name, and "نمار" (Namar) a district.
 */
function soundsLike(word: string, district: string): boolean {
  const soundOf = (one: string) =>
    district.length > 4 ? consonantsOf(one.replace(/[اوي]/g, '')) : normalizeSounds(one);
  return soundOf(word) === soundOf(district);
}

/**
 * Arabic words of the property market by their consonants, to find the Arabic word if a user types it in Latin letters.
 * Words with only one or two consonants are left out, because they sound like too many others.
 */
const wordsByConsonants = new Map(
  marketWords
    .filter((word) => describesProperty(word) && !/[a-z]/.test(word))
    .toReversed()
    .map((word) => [consonantsOf(word), word] as const)
    .filter(([consonants]) => consonants.length > 2),
);
