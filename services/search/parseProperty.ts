// Parses the description of one property, such as "a furnished flat with 3 rooms": its kind, its numbers and its
// features.

import { correctedKeywordsOf } from '../words/correctedKeywordsOf.ts';
import { isSide, kindTags, tagOf } from '../words/marketWords.ts';
import { orBoundary } from '../words/tokenize.ts';
import { wordsAfter } from '../words/wordsAfter.ts';
import { guests } from './amountWords.ts';
import { extractAmounts, isUnambiguous, limitOf, type NumberRange } from './extractAmounts.ts';
import {
  annex,
  building,
  chalet,
  housing,
  isFlat,
  isFloor,
  isKind,
  isRetreat,
  isShopUse,
  land,
  sale,
  shop,
  studio,
} from './tags.ts';

export type ParsedProperty = {
  text: string;
  /** All words except stop words and numbers. */
  words: string[];
  /** Tag of the wanted kind of property. */
  kind: string | undefined;
  /** The tag of `kind` in a list. If only a floor is named, as in "دور ارضي" (ground floor), any home in a building. */
  kinds: string[];
  /** Tags of kinds that are parts or surroundings of the wanted one, such as the villa in "a storey in a villa". */
  relatedKinds: string[];
  /** One list per number, with its possible meanings. */
  amounts: NumberRange[][];
  /** One list per feature, with its alternatives: "a pool or a garden". May also contain names of places. */
  features: string[][];
};

/** If a category was chosen before the text was typed, some words name a part of the property and not its kind. */
export function parseProperty(text: string, hasCategory: boolean): ParsedProperty {
  const { amounts, rest } = extractAmounts(text);
  const parts = rest.split(orBoundary).map((words) => correctedKeywordsOf(words));
  const words = parts.flat();
  const tags = words.flatMap((word) => tagOf(word) ?? []);
  const { kind, relatedKinds } = findKind(text, tags, hasCategory);
  // A word that names the wanted kind is not a feature. Neither is the use of a shop, because many advertisements do not
  // state it. Shops with this use are only sorted first.
  const namesKind = (tag = '') => (isKind(tag) && !relatedKinds.includes(tag)) || (kind === shop && isShopUse(tag));
  return {
    text,
    words,
    kind,
    kinds: kind ? [kind] : !hasCategory && tags.some(isFloor) ? [housing] : [],
    relatedKinds,
    amounts: interpretAmounts(amounts, kind, tags),
    features: groupAlternatives(parts).filter((group) => !group.some((word) => namesKind(tagOf(word)))),
  };
}

function findKind(text: string, tags: string[], hasCategory: boolean) {
  const named = tags.flatMap((tag) => (isShopUse(tag) ? shop : isKind(tag) ? tag : []));
  const surroundings = surroundingsIn(text).map(tagOf);
  // A building that is not named first is where the property lies: "شقة للإيجار، عمارة جديدة" (flat for rent, new
  // building).
  if (named[0] !== building) surroundings.push(building);
  const found = kindTags.find((tag) => named.includes(tag) && !surroundings.includes(tag));
  // If a category was chosen before, an annex or a room is a part of such a property, and "housing" adds nothing.
  const isPart = hasCategory && (found === annex || found === housing || (found === studio && /غرف|room/.test(text)));
  const kind = isPart ? undefined : found;
  // These kinds need no condition, because every building has flats, and every flat is in a building.
  const isImplied = (tag: string) => tag === building || tag === housing || (kind === building && isFlat(tag));
  return { kind, relatedKinds: named.filter((tag) => tag !== kind && !isImplied(tag)) };
}

/**
 * Words after "with", "in" and "and" are parts or surroundings of the wanted kind: "شقة في عمارة" (flat in a building)
 * is a flat, "دور بفيلا" (storey in a villa) a storey, and "مسبح وملحق" (pool and annex) any property with both. "ودي
 * بشقة" (I would like a flat) and "move-in ready flat" are exceptions.
 */
const surroundingsIn = wordsAfter(/(?<!\p{L}|ودي |move[ -])(?:(?:(?<!^)في|مع|in|with)(?!\p{L})|[وب](?=\p{L}{3}))/iu);

/** Keeps only the meanings of each number that make sense for the kind of property. */
function interpretAmounts(amounts: NumberRange[][], kind: string | undefined, tags: string[]): NumberRange[][] {
  // Several numbers of rooms are alternatives: "غرفة وصالة او غرفتين وصالة" (one or two bedrooms and a living room).
  const rooms = amounts.flat().filter(({ key }) => key === 'bedrooms');
  // Only chalets state a number of guests.
  const others = amounts.filter(([range]) => range?.key !== 'bedrooms' && (range?.key !== guests || kind === chalet));
  return [...(rooms.length > 0 ? [rooms] : []), ...others.map((ranges) => likelyRanges(ranges, kind, tags))];
}

function likelyRanges(ranges: NumberRange[], kind: string | undefined, tags: string[]): NumberRange[] {
  // Chalets are rented by the night, so "شاليه تحت 800" (chalet under 800) means 800, while "فيلا تحت 800" (villa under
  // 800) means 800,000.
  const isByNight = kind !== undefined && isRetreat(kind) && !tags.includes(sale);
  if (isByNight && isUnambiguous(ranges)) return ranges.slice(0, 1);
  // For land, the number is an area: "أرض 600" is a plot of 600 m², and not one for 600,000.
  if (kind !== land) return ranges;
  const areas = ranges.filter((range) => range.key === 'area' && limitOf(range) < 10_000);
  if (areas.length > 0) return areas;
  // A limit for land is an area too: "أرض تحت 400" (land under 400).
  const [limit, ...others] = ranges;
  return limit && !limit.isApproximate && others.length > 0 ? [{ ...limit, key: 'area' }] : ranges;
}

/**
 * Groups words that are alternatives to each other, such as "مسبح او حديقة" (pool or garden). `parts` are the words
 * between the "or"s. Only the words next to "or" are alternatives: in "مفروشة بالنرجس او الياسمين مع مصعد" (furnished,
 * in Al Narjis or Al Yasmin, with a lift), these are the two districts.
 */
function groupAlternatives(parts: string[][]): string[][] {
  const groups: string[][] = [];
  for (const words of parts) {
    // Drops the town after a side, so that the sides are next to "or": "شمال الرياض او شرق الرياض" (north Riyadh or east
    // Riyadh).
    const [first, ...others] = words.filter((word, n) => !isSide(words[n - 1] ?? '') || tagOf(word));
    if (first) groups.push([...(groups.pop() ?? []), first], ...others.map((word) => [word]));
  }
  return groups;
}
