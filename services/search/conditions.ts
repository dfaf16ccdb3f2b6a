// Conditions for advertisements, which `findEntries.ts` translates to SQL. Some are hard filters, which every result
// meets. The others are preferences (`buildPreferences.ts`): if no advertisement meets all of them, the search
// replaces some with a less strict alternative, or drops them.
//
// The functions take distances in kilometres, while the fields of `Condition` are in metres.

import type { Point } from '../maps/places.ts';
import type { NumberRange } from './extractAmounts.ts';
import type { Coordinates } from './locationSql.ts';

export type Condition = {
  /** `tsquery` expressions, all of which must match. */
  tsqueries?: string[];
  /** "key:value". One of each inner list must match. */
  facets?: string[][];
  /** One range of each inner list must match. */
  ranges?: NumberRange[][];
  /** Tags of the kinds of property that the condition applies to. Advertisements of other kinds need not meet it. */
  appliesToKinds?: string[] | undefined;
  /** Tags of kinds of property. The condition is dropped if it would leave no results for one of these kinds. */
  requiredKinds?: string[];
  /** Sorts the cheapest, smallest or largest first instead of filtering. */
  sortedBy?: 'min_price' | 'min_yearly_price' | 'min_area' | '-max_area';
  /**
   * Only advertisements within `radius` of `around` match. Sorts results by their distance from `around` or, for a
   * district, from its `boundary`. Distances are rounded down to a multiple of `precision`, so that newer
   * advertisements come first among those at a similar distance. The location of a later condition replaces that of an
   * earlier one.
   */
  location?: { around: Coordinates; boundary?: Point[] | undefined; radius?: number; precision?: number };
  /** Not a filter: results may be farther away than `radius`. If all of them are, the answer has `isFar`. */
  isNearby?: true;
  /** Advertisements on the visible map also meet the condition, even if they lie outside the radius of `location`. */
  includesVisibleMap?: true;
  /** The condition does not filter the results. If no advertisement meets it, the answer has `missesWords`. */
  isCheckOnly?: true;
  /** The condition matches advertisements far from the searched place. If it is used, the answer has `isFar`. */
  isFar?: true;
  /**
   * Keys of the user's filters that the condition contains. If the search keeps the condition, the response to the app
   * lists these filters as applied (`chosen`).
   */
  chosenKeys?: string[];
};

export const matchTag = (tag: string): Condition => ({ tsqueries: [`'${tag}'`] });
/** Matches advertisements that have a word with this prefix. */
export const matchPrefix = (prefix: string): Condition => ({ tsqueries: [`'${prefix}':*`] });
/** Matches advertisements with any of these tags. Returns no condition if there are no tags. */
export const matchAnyTag = (tags: string[], ending = ''): Condition[] =>
  tags.length > 0 ? [{ tsqueries: [anyOfTsquery(tags, ending)] }] : [];
/** A `tsquery` expression for any of the terms. With the ending ":*" they match as prefixes. */
export const anyOfTsquery = (terms: string[], ending = '') =>
  `(${[...new Set(terms)].map((term) => `'${term}'${ending}`).join(' | ')})`;

export const withinRadius = (center: Point, radius: number, boundary?: Point[]): Condition => ({
  location: { ...aroundPoint(center, boundary), radius: radius * 1000 },
});
export const withinFarRadius = (center: Point, radius: number): Condition => ({
  ...withinRadius(center, radius),
  isFar: true,
});
/** Sorts the advertisements that meet a condition by their distance from a point or a district. */
export const sortByDistanceTo =
  (center: Point, boundary?: Point[]) =>
  (condition: Condition): Condition => ({ ...condition, location: aroundPoint(center, boundary) });

const aroundPoint = ([latitude, longitude]: Point, boundary?: Point[]) => ({
  around: { latitude, longitude },
  boundary,
  precision: 1000,
});
