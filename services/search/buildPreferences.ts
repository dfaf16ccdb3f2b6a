// Turns a parsed text into preferences: soft constraints that are relaxed if no advertisement meets all of them.

import { isSide, tagOf, tagsOf, tagTypeOf } from '../words/marketWords.ts';
import { withoutPrefixLetter } from '../words/tokenize.ts';
import { anyOfTsquery, type Condition, matchAnyTag, matchTag } from './conditions.ts';
import { isPrice, isUnambiguous, type NumberRange } from './extractAmounts.ts';
import type { ParsedLocation } from './parseLocation.ts';
import type { Criteria } from './parseText.ts';
import {
  families,
  generalHouse,
  isFeature,
  isHouse,
  isTenant,
  land,
  namesOnlyFloor,
  nightly,
  residentialTags,
  sale,
  similarKindsOf,
  singles,
  storey,
} from './tags.ts';

/**
 * A condition and its fallbacks, the strictest first. The search uses the first one that leaves at least one result. An
 * empty list has no effect.
 */
export type Preference = Condition[];

/** `buildQueriesWithFilters.ts` replaces this preference with the chosen filters. */
export const filterPlaceholder: Preference = [];

/** Returns the preferences by priority, the most important first. */
export function buildPreferences(criteria: Criteria, location: ParsedLocation): Preference[] {
  const { tagsOfType, amounts, periods, kinds, features } = criteria;
  const { namedTown, nearby, sameTown, namedPlace, remainingWords } = location;
  // Widens the ranges by a factor. Advertisements in one of the `otherRanges` match too.
  const withMargin = (ranges: NumberRange[], factor: number, otherRanges: NumberRange[] = []): Condition => ({
    ranges: [[...ranges.map((range) => widenRange(range, factor)), ...otherRanges]],
    appliesToKinds: ranges[0]?.appliesToKinds,
  });
  const similarKind = matchAnyTag(kinds.flatMap(similarKindsOf));
  const kindOrSimilar = [...matchAnyTag(kinds), ...similarKind];
  // "بيت" (house) can also mean a villa, so this kind is less important than features: a villa with a lift is better
  // than a house without one.
  const isGeneralHouse = kinds.every((one) => one === generalHouse);
  const prices = amounts.filter(isPrice);
  const clearPrices = prices.filter(isUnambiguous);
  const wantsHouse = kinds.some(isHouse);
  // Whether the text names a district, road or landmark. Only then does `parseLocation` return both a `namedTown` and a
  // `namedPlace` with fallbacks.
  const namesDistrict = namedTown.length > 0 && namedPlace.length > 1;
  // For "flat in Al Malqa, 25,000", if no flat there is within the budget, two groups are shown: flats in Al Malqa that
  // cost up to 50 % more, and flats around it that are within the budget. For houses, or if the text names several
  // kinds of property, only the second group is shown.
  const mayCostMore = namesDistrict && clearPrices.length > 0 && kinds.length <= 1 && !wantsHouse;
  const [district] = (mayCostMore && namedPlace[0]?.tsqueries) || [];
  const inDistrict = (ranges: NumberRange[], factor: number) =>
    district ? ranges.map((range) => ({ ...widenRange(range, factor), district })) : [];
  const affordableInDistrict = district
    ? [1, 1.2].map((factor) => ({ ranges: clearPrices.map((ranges) => inDistrict(ranges, factor)) }))
    : [];
  // Place names are left out, because `location` covers them. "For rent" and "for sale" are preferences only if they
  // apply to one of several kinds, as in "a villa for sale or a flat for rent". Otherwise they are hard filters.
  const wordGroups = features.map(({ anyOf, appliesToKinds }) => {
    const isPreference = (word: string) => isFeature(word) && (appliesToKinds || tagTypeOf(word) !== 'for');
    return { words: anyOf.filter((word) => isPreference(word) || remainingWords.includes(word)), appliesToKinds };
  });
  const wordsWith = (isIncluded: (word: string) => boolean): Preference[] =>
    wordGroups
      .filter(({ words }) => words.some(isIncluded))
      .map(({ words, appliesToKinds }) => [{ ...matchAnyWord(words), appliesToKinds }]);
  const suitableTenants = acceptsTenants(tagsOfType('has').filter(isTenant));
  return [
    // The distance comes before the typed kind: a villa nearby is better than a house at the other end of the country.
    nearby,
    // Unless the home is rented by the night, its kind comes before the rental period: for "flat by the month", a flat
    // by the year is better than a house by the month.
    periods.includes(nightly) ? [] : similarKind,
    filterPlaceholder,
    matchAnyTag(periods),
    // For houses the price comes before the typed kind: if no villa is cheap enough, a duplex is shown.
    ...(wantsHouse ? clearPrices.map((ranges) => [1.2, 1.5, 2.5].map((factor) => withMargin(ranges, factor))) : []),
    ...(isGeneralHouse ? [] : [kindOrSimilar]),
    // In a named town, the type of tenant comes before the exact place: a flat for families is of no use to a single
    // person. Without a named town, the distance is more important.
    namedTown.length > 0 ? suitableTenants : [],
    // A price within 20 % of the typed one is more important than the exact place. So if nothing in the district has
    // such a price, the search uses the next fallback of `namedPlace`, which is the area around the district.
    ...(namesDistrict ? clearPrices.map((ranges) => [{ ...withMargin(ranges, 1.2), isCheckOnly: true as const }]) : []),
    namedPlace.length > 1 ? expectHome(criteria, remainingWords) : [],
    kinds.length > 1 ? widenForAllKinds(namedPlace, kinds) : [...affordableInDistrict, ...namedPlace],
    ...wordsWith(isSide),
    // The last fallback sorts by price, unless the text names a minimum price.
    ...prices.map((ranges) => [
      withMargin(ranges, 1.2, inDistrict(ranges, 1.5)),
      withMargin(ranges, 1.5),
      ranges.some(({ min }) => min <= 0) ? cheapestFirst(ranges) : withMargin(ranges, 2.5),
    ]),
    // Staying in the same town is less important than a price within 20 % of the typed one, but more important than the
    // exact price and the number of rooms.
    sameTown,
    namedTown.length > 0 ? [] : suitableTenants,
    ...prices.map((ranges) => [withMargin(ranges, 1, inDistrict(ranges, 1.5))]),
    ...amounts
      .filter((ranges) => !isPrice(ranges))
      .map((ranges) => [1, 1.5, 2.5].map((factor) => withMargin(ranges, factor))),
    ...wordsWith(isFeature),
    ...(isGeneralHouse ? [kindOrSimilar] : []),
    tagsOfType('cheap').length > 0 ? [cheapestFirst()] : [],
    ...preferArea(criteria),
    // The remaining words come last: "mosque" or "beach", and unknown words, which may be meaningless.
    ...wordsWith((word) => !isSide(word) && !isFeature(word)),
    namesOnlyFloor(criteria) ? [{ ...matchTag(storey), isCheckOnly: true }] : [],
  ];
}

/**
 * For several kinds, as in "a villa or land by the sea": if the exact place has neither, a wider area with both kinds
 * is better than a smaller one with only one of them.
 */
const widenForAllKinds = ([place, ...widerAreas]: Preference, kinds: string[]): Preference =>
  place ? [place, ...widerAreas.map((area) => ({ ...area, requiredKinds: kinds })), ...widerAreas] : [];

/**
 * If the text has only a deal and a place, such as "for rent in An Nakheel", widens the area until the results include
 * a home, because the user probably wants one. Other kinds of property are shown too. With "for sale", land is enough.
 */
function expectHome({ kinds, periods, tagsOfType }: Criteria, remainingWords: string[]): Preference {
  const deals = tagsOfType('for');
  if (deals.length === 0 || [...kinds, ...periods, ...remainingWords].length > 0) return [];
  const homes = deals.includes(sale) ? [...residentialTags, land] : residentialTags;
  return matchAnyTag(homes).map((condition) => ({ ...condition, isCheckOnly: true }));
}

/**
 * Many advertisements do not say whether they are for families or for singles. So only those for the other group are
 * excluded.
 */
function acceptsTenants(tenants: string[]): Condition[] {
  const others = tenants.includes(families) ? singles : families;
  return tenants.length > 0 ? [{ tsqueries: [`(${anyOfTsquery(tenants)} | !'${others}')`] }] : [];
}

const cheapestFirst = (prices: NumberRange[] = []): Condition => ({
  sortedBy: prices.some(({ isYearlyRent }) => isYearlyRent) ? 'min_yearly_price' : 'min_price',
});

/** Typical area of each kind of property in m². "Small flat" means up to 140 m², "large flat" more. */
const typicalAreas: [kinds: string[], area: number][] = [
  [tagsOf('استوديو'), 45],
  [tagsOf('محل'), 100],
  [tagsOf('شقة'), 140],
  [tagsOf('مكتب'), 180],
  [tagsOf('دور دوبلكس بيت house'), 260],
  [tagsOf('فيلا'), 380],
  [tagsOf('أرض'), 600],
  [tagsOf('شاليه مستودع'), 900],
];

/**
 * Sorts by area if the text says "small" or "large". Other sizes are not excluded, but if no result has the typed size,
 * the answer has `missesWords`.
 */
function preferArea({ tagsOfType, kinds }: Criteria): Preference[] {
  const isSmall = tagsOfType('small').length > 0;
  if (!isSmall && tagsOfType('large').length === 0) return [];
  const typical = typicalAreas.filter(([names]) => kinds.length === 1 && kinds.every((kind) => names.includes(kind)));
  return [
    typical.map(([, area]) => ({
      ranges: [[{ key: 'area', min: isSmall ? 0 : area, max: isSmall ? area : Number.MAX_VALUE }]],
      isCheckOnly: true,
    })),
    [{ sortedBy: isSmall ? 'min_area' : '-max_area' }],
  ];
}

/**
 * Widens a range by a factor. A price without an explicit limit ("at most") is negotiable, so it is widened by at least
 * 10 %.
 */
const widenRange = ({ min, max, isApproximate, ...range }: NumberRange, factor: number): NumberRange => ({
  ...range,
  min: min / factor,
  max: max * (isApproximate ? Math.max(factor, 1.1) : factor),
});

/** Matches advertisements that contain at least one of the words. */
const matchAnyWord = (words: string[]): Condition => ({ tsqueries: [`(${words.flatMap(tsqueriesOf).join(' | ')})`] });

function tsqueriesOf(word: string): string[] {
  const tag = tagOf(word);
  if (tag?.startsWith('no:')) return [`!'${tag.replace('no:', 'has:')}'`];
  // In "a villa with a flat", the flat is a feature. In the index, tags of features begin with "has:".
  if (tag) return [`'${tag.replace('is:', 'has:')}'`];
  // Longer words match by their beginning, without the ending: "تجارية" finds "تجاري". Short words must match exactly,
  // because otherwise "بن" would find "بنك" (bank).
  if (word.length < 4) return [`'${word}'`];
  // The word with and without an attached preposition: "بسطح" (with a roof) also finds "السطح" (the roof).
  return [word, withoutPrefixLetter(word)].map((one) => `'${one.replace(/(?<=...)(?:ه|ات)$/, '')}':*`);
}
