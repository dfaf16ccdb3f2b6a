// Splits a text into the alternatives that it names. "A furnished flat or a villa" has two, "a villa with a pool or a
// garden" has one.
//
// 1. Split the text at each "or". A part without another kind of property belongs to the alternative before it.
// 2. Parse each alternative by itself: its kind, its numbers and its features.
// 3. Find out which numbers and features also apply to other alternatives (`appliesToKinds`). In "a flat under 50k or a
//    villa", the price applies to both.

import { correctedKeywordsOf } from '../words/correctedKeywordsOf.ts';
import { isSide, kindTags, similarKinds, tagOf, tagsOf, tagTypeOf } from '../words/marketWords.ts';
import { negationPattern, negationPrefix, orBoundary } from '../words/tokenize.ts';
import { wordsAfter } from '../words/wordsAfter.ts';
import { guests } from './amountWords.ts';
import { extractAmounts, isUnambiguous, limitOf, type NumberRange } from './extractAmounts.ts';

/**
 * A feature that an advertisement has if any of the words matches. `appliesToKinds` has the tags of the kinds of
 * property that must have it. Undefined for all kinds.
 */
export type Feature = { anyOf: string[]; appliesToKinds?: string[] | undefined };

/** More than anybody types. Each part is parsed together with those before it, so the cost grows quadratically. */
const maxParts = 12;

/** `categoryTags` belong to the category that was chosen before. */
export function parseAlternatives(text: string, categoryTags: string[]) {
  const alternatives: Alternative[] = [];
  for (const part of text.split(orBoundary, maxParts)) {
    const [last, next] = [alternatives.at(-1), parseAlternative(part, categoryTags)];
    if (!last || isNewAlternative(last, next)) {
      alternatives.push(next);
    } else {
      // This part belongs to the alternative before it. In "without a pool or a garden", "or" is replaced by another
      // "without".
      const joinedText = last.text.replace(orAfterNegation, negationPrefix) + part;
      alternatives.splice(-1, 1, parseAlternative(joinedText, categoryTags));
    }
  }
  return alternatives.map((alternative) => ({
    ...alternative,
    amounts: alternative.amounts.map((ranges) =>
      ranges.map((range): NumberRange => {
        const hasItsOwn = (other: Alternative) => hasNumber(other, range.key);
        return { ...range, appliesToKinds: kindsSharing(alternatives, alternative, hasItsOwn, range.key === 'price') };
      }),
    ),
    features: alternative.features.map((anyOf): Feature => {
      // Features of land do not apply to other kinds: in "a building or commercial land", the building need not be
      // commercial.
      const hasItsOwn = ({ features }: Alternative) => features.length > 0 || alternative.kind === land;
      return { anyOf, appliesToKinds: kindsSharing(alternatives, alternative, hasItsOwn) };
    }),
  }));
}

type Alternative = ReturnType<typeof parseAlternative>;

/** Whether the part after an "or" names another kind of property, and not a part or feature of the one before it. */
function isNewAlternative(last: Alternative, next: Alternative): boolean {
  if (!last.kind || !next.kind || last.kind === next.kind) return false;
  // In "a villa with a flat or an annex" and "a villa without a pool or an annex", the annex is a part of the villa. A
  // kind can only have parts that come after it in `kindTags`.
  const mayHaveParts = last.relatedKinds.length > 0 || orAfterNegation.test(last.text);
  return !mayHaveParts || kindTags.indexOf(last.kind) > kindTags.indexOf(next.kind);
}

/**
 * Returns the kinds that a feature or number of `owner` applies to, or undefined for all kinds. These include the
 * alternatives before `owner`, unless they have their own features or numbers: in "a flat or a villa with a pool" both
 * have a pool, while in "a furnished flat or a villa with a pool" each has its own feature. A price also applies to the
 * alternatives after `owner`.
 */
function kindsSharing(
  alternatives: Alternative[],
  owner: Alternative,
  hasItsOwn: (other: Alternative) => boolean,
  isPrice = false,
): string[] | undefined {
  const position = alternatives.indexOf(owner);
  const sharing = alternatives.filter(
    (other, n) => other === owner || (!hasItsOwn(other) && (n < position || isPrice || hasNoArticle(other))),
  );
  return sharing.length < alternatives.length ? sharing.flatMap(({ kinds }) => kinds) : undefined;
}

/** Matches "or" after an unwanted feature, as in "without a pool or". */
const orAfterNegation = new RegExp(`(?<=${negationPattern}\\p{L}+ )\\p{L}+$`, 'u');

/**
 * Whether an English alternative has no article, so that features before "or" apply to it: in "a furnished flat or
 * villa" both are furnished, in "a furnished flat or a villa" only the flat is.
 */
const hasNoArticle = ({ text }: Alternative) => /^ ?[a-z]{3}/.test(text);
/** Whether an alternative has its own number for this key. A studio implies its number of rooms. */
const hasNumber = ({ kind, amounts }: Alternative, key: string) =>
  amounts.flat().some((range) => range.key === key) || (key === 'bedrooms' && kind === studio);

function parseAlternative(text: string, categoryTags: string[]) {
  const { amounts, rest } = extractAmounts(text);
  const parts = rest.split(orBoundary).map((words) => correctedKeywordsOf(words));
  const words = parts.flat();
  const tags = words.flatMap((word) => tagOf(word) ?? []);
  const { kind, relatedKinds } = findKind(text, tags, categoryTags.length > 0);
  // A word that names the wanted kind itself is not a feature. The use of a shop is no feature either, because many
  // advertisements do not state it. Shops with this use are only sorted first.
  const isKindItself = (tag = '') =>
    (kindTags.includes(tag) && !relatedKinds.includes(tag)) || (kind === shop && isShopUse(tag));
  // Several numbers of rooms are alternatives: "غرفة وصالة او غرفتين وصالة" (one or two bedrooms and a living room).
  const rooms = amounts.flat().filter(({ key }) => key === 'bedrooms');
  // Only chalets state a number of guests.
  const others = amounts
    .filter(([range]) => range?.key !== 'bedrooms' && (range?.key !== guests || kind === chalet))
    .map((ranges) => likelyRanges(ranges, kind, tags));
  const namesFloor = categoryTags.length === 0 && tags.some((tag) => floors.includes(tag));
  return {
    text,
    words,
    kind,
    relatedKinds,
    kinds: kind ? [kind] : namesFloor ? [housing] : [],
    amounts: rooms.length > 0 ? [rooms, ...others] : others,
    features: groupAlternativeWords(parts).filter((group) => !group.some((word) => isKindItself(tagOf(word)))),
  };
}

/**
 * Groups words that are alternatives to each other, such as "مسبح او حديقة" (pool or garden). Only the words next to
 * "or" are alternatives: in "مفروشة بالنرجس او الياسمين مع مصعد" (furnished, in Al Narjis or Al Yasmin, with a lift),
 * the alternatives are the two districts. The groups also contain names of places, which `parseLocation.ts` recognizes
 * later.
 */
function groupAlternativeWords(parts: string[][]): string[][] {
  const groups: string[][] = [];
  // Drops the town after a side, so that the sides are next to "or": "شمال الرياض او شرق الرياض" (north Riyadh or east
  // Riyadh).
  const isTownOf = (side = '', word: string) => isSide(side) && !tagOf(word);
  for (const [next, ...others] of parts.map((words) => words.filter((word, n) => !isTownOf(words[n - 1], word))))
    if (next) groups.push([...(groups.pop() ?? []), next], ...others.map((word) => [word]));
  return groups;
}

/** Whether a word describes the property, the deal or the advertiser, and not the location. */
export const isFeature = (word: string) => ['has', 'no', 'by', 'is', 'for'].includes(tagTypeOf(word) ?? '');

/** Finds the wanted kind of property, and the kinds that are its parts or surroundings (`relatedKinds`). */
function findKind(text: string, tags: string[], hasCategory: boolean) {
  const named = tags.flatMap((tag) => (isShopUse(tag) ? shop : kindTags.includes(tag) ? tag : []));
  // A building that is not named first is where the property lies: "شقة للإيجار، عمارة جديدة" (flat for rent, new
  // building).
  const surroundings = [...surroundingsIn(text).map(tagOf), named[0] !== building && building];
  const found = kindTags.find((tag) => named.includes(tag) && !surroundings.includes(tag));
  // If a category was chosen before, an annex or a room is a part of such a property, and "housing" adds nothing.
  const isPart = hasCategory && (found === annex || found === housing || (found === studio && /غرف|room/.test(text)));
  const kind = isPart ? undefined : found;
  // These kinds need no condition, because every building has flats, and every flat is in a building.
  const isImplied = (tag: string) =>
    tag === building || tag === housing || (kind === building && similarKinds.flats.includes(tag));
  return { kind, relatedKinds: named.filter((tag) => tag !== kind && !isImplied(tag)) };
}

/** Limits the possible meanings of a number to those that make sense for the kind of property. */
function likelyRanges(ranges: NumberRange[], kind: string | undefined, tags: string[]): NumberRange[] {
  // Chalets are rented by the night, so "شاليه تحت 800" (chalet under 800) means 800, while "فيلا تحت 800" (villa under
  // 800) means 800,000.
  const isByNight = kind !== undefined && similarKinds.retreats.includes(kind) && !tags.includes(sale);
  if (isByNight && isUnambiguous(ranges)) return ranges.slice(0, 1);
  // For land, the number is an area: "أرض 600" is a plot of 600 m², and not one for 600,000.
  if (kind !== land) return ranges;
  const areas = ranges.filter((range) => range.key === 'area' && limitOf(range) < 10_000);
  if (areas.length > 0) return areas;
  // A limit for land is an area too: "أرض تحت 400" (land under 400).
  const [limit, ...others] = ranges;
  return limit && !limit.isApproximate && others.length > 0 ? [{ ...limit, key: 'area' }] : ranges;
}

export const [rent = '', sale = '', land = ''] = tagsOf('rent sale land');
export const [storey = ''] = tagsOf('storey');
const [annex = '', studio = ''] = tagsOf('annex studio');
const [building = '', housing = ''] = tagsOf('building housing');
const [shop = '', chalet = ''] = tagsOf('shop chalet');
const shopUses = tagsOf('restaurant grocery');
export const isShopUse = (tag: string) => shopUses.includes(tag);
const floors = tagsOf('ground upper');
/**
 * Whether only a floor was named, as in "دور ارضي" (ground floor). Any home on this floor matches, and whole storeys
 * come first.
 */
export const namesOnlyFloor = ({ kinds, tags }: { kinds: string[]; tags: string[] }) =>
  kinds.includes(housing) && tags.some((tag) => floors.includes(tag));

/**
 * Words after "with", "in" and "and" are parts or surroundings of the wanted kind: "شقة في عمارة" (flat in a building)
 * is a flat, "دور بفيلا" (storey in a villa) a storey, and "مسبح وملحق" (pool and annex) any property with both. "ودي
 * بشقة" (I would like a flat) and "move-in ready flat" are exceptions.
 */
const surroundingsIn = wordsAfter(/(?<!\p{L}|ودي |move[ -])(?:(?:(?<!^)في|مع|in|with)(?!\p{L})|[وب](?=\p{L}{3}))/iu);
