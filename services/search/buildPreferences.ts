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

/** A condition and its fallbacks, the strictest first. The search uses the first one that leaves a result. */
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
  // Also true for a road or landmark. A text with only a town fails one of the two checks.
  const namesDistrict = namedTown.length > 0 && namedPlace.length > 1;
  // Whether results in the named district may cost up to 50 % more than the budget if nothing there is affordable.
  // Affordable results from the surrounding area are shown too.
  const mayCostMore = namesDistrict && clearPrices.length > 0 && kinds.length <= 1 && !wantsHouse;
  const [district] = (mayCostMore && namedPlace[0]?.tsqueries) || [];
  const inDistrict = (ranges: NumberRange[], factor: number) =>
    district ? ranges.map((range) => ({ ...widenRange(range, factor), district })) : [];
  const affordableInDistrict = district
    ? [1, 1.2].map((factor) => ({ ranges: clearPrices.map((ranges) => inDistrict(ranges, factor)) }))
    : [];
  // "For rent" is a hard filter, unless it applies to one of several kinds: "a villa for sale or a flat for rent".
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
    // A flat by the year is a better result for "flat by the month" than a house by the month.
    periods.includes(nightly) ? [] : similarKind,
    filterPlaceholder,
    matchAnyTag(periods),
    // For houses the price comes before the typed kind: if no villa is cheap enough, a duplex is shown.
    ...(wantsHouse ? clearPrices.map((ranges) => [1.2, 1.5, 2.5].map((factor) => withMargin(ranges, factor))) : []),
    ...(isGeneralHouse ? [] : [kindOrSimilar]),
    // In a named town, the type of tenant comes before the exact place: a flat for families is of no use to a single
    // person. Without a named town, the distance is more important.
    namedTown.length > 0 ? suitableTenants : [],
    // If nothing in the district is within the budget, the area around it is searched too.
    ...(namesDistrict && !wantsHouse
      ? clearPrices.map((ranges) => [{ ...withMargin(ranges, 1.2), isCheckOnly: true as const }])
      : []),
    expectHome(criteria, remainingWords),
    kinds.length > 1 ? widenForAllKinds(namedPlace, kinds) : [...affordableInDistrict, ...namedPlace],
    ...wordsWith(isSide),
    // The last fallback sorts by price, unless the text names a minimum price.
    ...prices.map((ranges) => [
      withMargin(ranges, 1.2, inDistrict(ranges, 1.5)),
      withMargin(ranges, 1.5),
      ranges.some(({ min }) => min <= 0) ? cheapestFirst : withMargin(ranges, 2.5),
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
    tagsOfType('cheap').length > 0 ? [cheapestFirst] : [],
    ...preferArea(criteria),
    // The remaining words come last: "mosque" or "beach", and unknown words, which may be meaningless.
    ...wordsWith((word) => !isSide(word) && !isFeature(word)),
    namesOnlyFloor(criteria) ? [{ ...matchTag(storey), isCheckOnly: true }] : [],
  ];
}

/** If the named place has no results, prefers a larger area with all typed kinds of property to one with only some. */
const widenForAllKinds = ([place, ...widerAreas]: Preference, kinds: string[]): Preference =>
  place ? [place, ...widerAreas.map((area) => ({ ...area, requiredKinds: kinds })), ...widerAreas] : [];

/**
 * If the text has only a deal and a place, such as "for rent in An Nakheel", widens the area until the results include
 * a home to rent, or a home or land to buy.
 */
function expectHome({ kinds, periods, tagsOfType }: Criteria, remainingWords: string[]): Preference {
  const deals = tagsOfType('for');
  if (deals.length === 0 || [...kinds, ...periods, ...remainingWords].length > 0) return [];
  const homes = deals.includes(sale) ? [...residentialTags, land] : residentialTags;
  return matchAnyTag(homes).map((condition) => ({ ...condition, isCheckOnly: true }));
}

/** Excludes only homes for the other group, because many advertisements do not say whom they accept. */
function acceptsTenants(tenants: string[]): Condition[] {
  const others = tenants.includes(families) ? singles : families;
  return tenants.length > 0 ? [{ tsqueries: [`(${anyOfTsquery(tenants)} | !'${others}')`] }] : [];
}

const cheapestFirst: Condition = { sortedBy: 'min_price' };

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

/** Sorts by area if the text says "small" or "large", but excludes no results. */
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

/** Widens a range by a factor. A price is negotiable, unless the text contains an explicit limit such as "at most". */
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
