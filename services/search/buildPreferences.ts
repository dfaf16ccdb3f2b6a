// Turns a typed text into wishes: soft constraints that are relaxed or dropped if no listing meets all of them.

import { isSide, kindsAlike, markOf, marksOf, meaningOf } from '../marketWords.ts';
import { withoutLetter } from '../tokenize.ts';
import { anyOf, type Condition, either, exactly } from './conditions.ts';
import { isPrice, isSure, type Span } from './extractAmounts.ts';
import { isFeature, isStorey, storey } from './parseAlternatives.ts';
import type { Said } from './parseText.ts';
import type { Whereabouts } from './whereIn.ts';

/**
 * Alternative conditions, the strictest first. The search uses the first one that some listing meets together with all
 * more important wishes. An empty list has no effect.
 */
export type Wish = Condition[];

/** Placeholder for the filters that were chosen earlier. `buildQueriesWithFilters.ts` replaces it with them. */
export const filtered: Wish = [];

/** The order of the list is the priority, the most important first. */
export function wishesOf(said: Said, where: Whereabouts): Wish[] {
  const { marked, amounts, periods, kinds, features } = said;
  const { town, nearby, close, place, others } = where;
  // Widens the ranges by a factor, so that slightly larger or more expensive homes are tried before much larger or more
  // expensive ones.
  const within = (spans: Span[], times: number) => ({
    numbers: [spans.map((span) => widened(span, times))],
    only: spans[0]?.only,
  });
  const alike = anyOf(kinds.flatMap(kindsLike));
  const kind = [...anyOf(kinds), ...alike];
  // "بيت" (house) is a general word, so here the exact kind has a low priority: for "بيت" with a lift, a villa with a
  // lift is better than a house without one.
  const isAnyHouse = kinds.every((one) => one === house);
  const prices = amounts.filter(isPrice);
  const thatTell = (tells: (word: string) => boolean) =>
    features.flatMap(({ anyOf, only }) => {
      // "For rent" and "for sale" are wishes only if they apply to one of several kinds, as in "a villa for sale or a
      // flat for rent". Otherwise they are hard filters.
      const isTold = (word: string) => isFeature(word) && (only !== undefined || meaningOf(word) !== 'for');
      const told = anyOf.filter((word) => isTold(word) || others.includes(word));
      return told.some(tells) ? [[{ ...wishOf(told), only }]] : [];
    });
  return [
    // The distance comes before the exact kind: a villa nearby is better than a house at the other end of the country.
    nearby,
    // A similar kind comes before the rental period: for "flat by the month", a studio by the month is better than a
    // flat by the year, but a house is not.
    periods.includes(nightly) ? [] : alike,
    filtered,
    anyOf(periods),
    // For houses the price comes before the exact kind: if no villa is cheap enough, a house is shown.
    ...(kinds.some(isHouse) ? prices.filter(isSure) : []).map((spans) => [within(spans, 1.2)]),
    ...(isAnyHouse ? [] : [kind]),
    // The tenants come before the district: a flat for families is of no use to a single person, even if it is in the
    // right district.
    town.length > 0 ? openTo(marked('has').filter(isTenant)) : [],
    // For several kinds, as in "a villa or land by the sea": if the exact place has none of them, a wider area with all
    // kinds is better than a smaller one with only one kind.
    kinds.length > 1
      ? [...place.slice(0, 1), ...place.slice(1).map((one) => ({ ...one, each: kinds })), ...place]
      : place,
    ...thatTell(isSide),
    // If everything costs more than 1.5 times as much, the cheapest come first.
    ...prices.map((spans) => [
      within(spans, 1.2),
      within(spans, 1.5),
      spans.some(({ least }) => least <= 0) ? cheapestFirst : within(spans, 2.5),
    ]),
    // People move to the next town if homes in theirs are more than 20 % too expensive, but not for another room. So
    // the distance comes after the price with a margin of 20 %, and before the exact price and the number of rooms.
    close,
    ...prices.map((spans) => [within(spans, 1)]),
    ...amounts.filter((spans) => !isPrice(spans)).map((spans) => [1, 1.5, 2.5].map((times) => within(spans, times))),
    ...thatTell(isFeature),
    ...(isAnyHouse ? [kind] : []),
    marked('cheap').length > 0 ? [cheapestFirst] : [],
    marked('small').length > 0 ? [{ sortedBy: 'least_area' }] : [],
    marked('large').length > 0 ? [{ sortedBy: '-most_area' }] : [],
    // Words that neither the vocabulary nor the map knows come last, because they may be meaningless.
    ...thatTell((word) => !isSide(word) && !isFeature(word)),
    isStorey(said) ? [{ ...exactly(storey), isBest: true }] : [],
  ];
}

const tenants = marksOf('عوائل عزاب عمال');
const [families = '', singles = ''] = tenants;
export const isTenant = (mark: string) => tenants.includes(mark);

/** Many advertisers do not say who may live there, so this only excludes listings for the other group of tenants. */
function openTo(people: string[]): Condition[] {
  const others = people.includes(families) ? singles : families;
  return people.length > 0 ? [{ words: [`(${either(people)} | !'${others}')`] }] : [];
}

export const isHouse = (kind: string) => kindsAlike.houses.includes(kind);
export const kindsLike = (kind: string) => Object.values(kindsAlike).find((kinds) => kinds.includes(kind)) ?? [kind];
const [house = ''] = marksOf('بيت');
export const [nightly = ''] = marksOf('night');

const cheapestFirst: Condition = { sortedBy: 'least_price' };

/**
 * Widens a range by a factor. A price without an explicit limit ("at most") is negotiable, so it is widened by at least
 * 10 %.
 */
const widened = ({ least, most, isAbout, ...span }: Span, times: number): Span => ({
  ...span,
  least: least / times,
  most: most * (isAbout ? Math.max(times, 1.1) : times),
});

/** Any of the words is enough. */
const wishOf = (words: string[]): Condition => ({ words: [`(${words.flatMap(meantBy).join(' | ')})`] });

function meantBy(word: string): string[] {
  const mark = markOf(word);
  if (mark?.startsWith('no:')) return [`!'${mark.replace('no:', 'has:')}'`];
  // In the index, kinds that a listing's text mentions have marks with "has:", as in "a villa with a flat"
  // (`indexTermsOf.ts`).
  if (mark) return [`'${mark.replace('is:', 'has:')}'`];
  // Longer words match by their beginning, without the ending: "تجارية" finds "تجاري". Short words must match exactly,
  // or "بن" would find "بنك" (bank).
  if (word.length < 4) return [`'${word}'`];
  // The word with and without an attached preposition: "بسطح" (with a roof) also finds "السطح" (the roof).
  return [word, withoutLetter(word)].map((one) => `'${one.replace(/(?<=...)(?:ه|ات)$/, '')}':*`);
}
