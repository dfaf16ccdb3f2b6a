// Parses the description of one property, such as "a furnished flat with 3 rooms": its kind, its numbers and its
// features.

import { correctedKeywordsOf } from '../words/correctedKeywordsOf.ts';
import { isSide, kindTags, tagOf } from '../words/marketWords.ts';
import { orBoundary } from '../words/tokenize.ts';
import { wordsAfter } from '../words/wordsAfter.ts';
import { extractAmounts, isUnambiguous, limitOf, type NumberRange } from './extractAmounts.ts';
import {
  annex,
  building,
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
  /** Tag of the kind of property to search for. */
  kind: string | undefined;
  /**
   * `kind` as a list, so that `parseText` can join the lists of all alternatives. If the text names only a floor, such
   * as "دور ارضي" (ground floor), the list contains the general kind `housing`.
   */
  kinds: string[];
  /** Tags of the other kinds that the text names, such as the villa in "a storey in a villa". */
  relatedKinds: string[];
  /** One list per number, with its possible meanings. */
  amounts: NumberRange[][];
  /**
   * Words for features. Alternatives share a list: "pool or garden with a lift" is [["pool", "garden"], ["lift"]].
   * The lists still contain names of places, which `buildPreferences` removes.
   */
  features: string[][];
};

export function parseProperty(text: string, hasCategory: boolean): ParsedProperty {
  const { amounts, rest } = extractAmounts(text);
  const parts = rest.split(orBoundary).map((words) => correctedKeywordsOf(words));
  const words = parts.flat();
  const tags = words.flatMap((word) => tagOf(word) ?? []);
  const { kind, relatedKinds } = findKind(text, tags, hasCategory);
  // The kind of property is not a feature, but a related kind is: the flat in "a villa with a flat". The use of a shop,
  // such as "restaurant", is not a feature either. Many advertisements do not state it, so it only affects the order of
  // the results.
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
  // A part of the property ("annex", "room") or a general word ("housing") does not replace the chosen category. Rooms
  // have the same tag as studios.
  const isPart = hasCategory && (found === annex || found === housing || (found === studio && /غرف|room/.test(text)));
  const kind = isPart ? undefined : found;
  // Every flat is in a building, and every building has flats. So "in a building" and "with flats" are ignored, like
  // the general word "housing".
  const isImplied = (tag: string) => tag === building || tag === housing || (kind === building && isFlat(tag));
  return { kind, relatedKinds: named.filter((tag) => tag !== kind && !isImplied(tag)) };
}

/**
 * Finds the words after "in", "with" and the Arabic "and". They name a part or the surroundings of the property, not
 * the property itself: "شقة في عمارة" (flat in a building) means a flat. The pattern skips "ودي بشقة" (I would like a
 * flat), "move-in ready flat", and "في" at the beginning of the text, where it means "is there" and not "in".
 */
const surroundingsIn = wordsAfter(/(?<!\p{L}|ودي |move[ -])(?:(?:(?<!^)في|مع|in|with)(?!\p{L})|[وب](?=\p{L}{3}))/iu);

/** Keeps only the meanings of each number that make sense for the kind of property. */
function interpretAmounts(amounts: NumberRange[][], kind: string | undefined, tags: string[]): NumberRange[][] {
  // Several numbers of rooms are alternatives: "غرفة وصالة او غرفتين وصالة" (one or two bedrooms and a living room).
  const rooms = amounts.flat().filter(({ key }) => key === 'bedrooms');
  const others = amounts.filter(([range]) => range?.key !== 'bedrooms');
  return [...(rooms.length > 0 ? [rooms] : []), ...others.map((ranges) => likelyRanges(ranges, kind, tags))];
}

function likelyRanges(ranges: NumberRange[], kind: string | undefined, tags: string[]): NumberRange[] {
  const [first] = ranges;
  if (!first || ranges.length === 1) return ranges;
  // Chalets are rented by the night, so "شاليه تحت 800" (chalet under 800) means 800 riyals (the first range) and not
  // 800,000 (the last one). "شاليه 800" (chalet 800) may also mean an area of 800 m², so all ranges are kept.
  const isByNight = kind !== undefined && isRetreat(kind) && !tags.includes(sale);
  if (isByNight && isUnambiguous(ranges)) return [first];
  // For land, a number under 10,000 is an area unless it follows a word for a price: "أرض 600" (land 600) is a plot of
  // 600 m², and not one for 600,000.
  const areas = ranges.filter(({ key }) => key === 'area');
  if (kind === land && limitOf(first) < 10_000 && areas.length > 0) return areas;
  // Drops the meanings of a limit that almost every property would meet, because users type a limit to exclude
  // something. So "under 800" cannot be an area, and "over 500" cannot be a price of 500 riyals. "Land over 50,000"
  // cannot be a price either, because almost all land costs more.
  const lowestPrice = kind === land ? 100_000 : 1000;
  return ranges.filter(({ key, min, max }) =>
    key === 'area' ? min > 0 : max < Number.MAX_SAFE_INTEGER || min >= lowestPrice,
  );
}

/**
 * Groups the features that are alternatives. `parts` are the words between the "or"s: "pool or garden with a lift" is
 * [["pool"], ["garden", "lift"]], and the result is [["pool", "garden"], ["lift"]].
 */
function groupAlternatives(parts: string[][]): string[][] {
  const groups: string[][] = [];
  for (const words of parts) {
    // The words before and after an "or" are alternatives. So drop the town after "north" and the like: in "north
    // Riyadh or east Riyadh", the alternatives are "north" and "east", not "Riyadh" and "east".
    const [first, ...others] = words.filter((word, n) => !isSide(words[n - 1] ?? '') || tagOf(word));
    if (first) groups.push([...(groups.pop() ?? []), first], ...others.map((word) => [word]));
  }
  return groups;
}
