// Conditions that a listing has to meet, which `findEntries.ts` translates to SQL. The functions take distances in
// kilometres, while the fields of `Condition` are in metres.

import type { Point } from '../maps/places.ts';
import type { Span } from './extractAmounts.ts';
import type { Coordinates } from './locationSql.ts';

export type Condition = {
  /** `tsquery` expressions, all of which must match. */
  words?: string[];
  /** "key:value". One of each inner list must match. */
  facets?: string[][];
  /** One range of each inner list must match. */
  numbers?: Span[][];
  /** Marks of the kinds of property that the condition applies to. Listings of other kinds need not meet it. */
  only?: string[] | undefined;
  /**
   * Marks of kinds of property. The condition is kept only if there is a listing of each of these kinds that meets it.
   */
  each?: string[];
  /** Sorts the cheapest, smallest or largest first instead of filtering. */
  sortedBy?: 'least_price' | 'least_area' | '-most_area';
  /** In metres. If several conditions have an area, the last one applies. */
  area?: { around: Coordinates; radius?: number; precision?: number };
  /**
   * The condition influences which other wishes are kept, but does not filter the results. If it is dropped, the answer
   * has `isFar`.
   */
  isNearby?: true;
  /** The condition does not filter the results either. If no listing meets it, the answer has `missesWords`. */
  isBest?: true;
  /** Listings that meet the condition are far away, so the answer has `isFar`. */
  isFar?: true;
  /**
   * Keys of the previously chosen filters that the condition contains. The answer lists them if the condition is kept.
   */
  chosen?: string[];
};

export const exactly = (mark: string): Condition => ({ words: [`'${mark}'`] });
/** Listings that have a word beginning with one of these. */
export const beginning = (...words: string[]): Condition => ({ words: [either(words, ':*')] });
/** Listings with any of these marks. Empty if there are none, which means no condition. */
export const anyOf = (marks: string[], ending = ''): Condition[] =>
  marks.length > 0 ? [{ words: [either(marks, ending)] }] : [];
/** A `tsquery` expression for any of the words. With the ending ":*" they match as prefixes. */
export const either = (words: string[], ending = '') =>
  `(${[...new Set(words)].map((word) => `'${word}'${ending}`).join(' | ')})`;

export const around = ([latitude, longitude]: Point, radius: number): Condition => ({
  area: { around: { latitude, longitude }, radius: radius * 1000, precision: 1000 },
});
export const farAround = (place: Point, radius: number): Condition => ({ ...around(place, radius), isFar: true });
/** Sorts the listings that meet a condition by their distance from this point. */
export const from =
  ([latitude, longitude]: Point) =>
  (condition: Condition): Condition => ({ ...condition, area: { around: { latitude, longitude }, precision: 1000 } });
