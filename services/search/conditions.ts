// What a home has to fulfil, in the database's terms. Distances are in kilometres, but for those in a condition itself.

import type { Point } from '../maps/places.ts';
import type { Span } from './amountsIn.ts';
import type { Coordinates } from './area.ts';

export type Condition = {
  words?: string[];
  /** One of each list. */
  facets?: string[][];
  numbers?: Span[][];
  /** Homes of other kinds need not fulfil it. */
  only?: string[] | undefined;
  /** One home of each of these kinds has to fulfil it. */
  each?: string[];
  /** Whoever wants it cheap, small or large sees the cheapest, the smallest or the largest first. */
  sortedBy?: 'least_price' | 'least_area' | '-most_area';
  /** In metres. The last one counts. */
  area?: { around: Coordinates; radius?: number; precision?: number };
  /** It decides on which others count, and hides no home. People are told where all are far away. */
  isNearby?: true;
  /** It hides no home, either. People are told where none has it. */
  isBest?: true;
  /** What fulfils it is far away, too. */
  isFar?: true;
  /** The keys of what was chosen beforehand, and counts with it. */
  chosen?: string[];
};

export const exactly = (mark: string): Condition => ({ words: [`'${mark}'`] });
export const beginning = (...words: string[]): Condition => ({ words: [either(words, ':*')] });
/** None where there is no mark. */
export const anyOf = (marks: string[], ending = ''): Condition[] =>
  marks.length > 0 ? [{ words: [either(marks, ending)] }] : [];
export const either = (words: string[], ending = '') =>
  `(${[...new Set(words)].map((word) => `'${word}'${ending}`).join(' | ')})`;

export const around = ([latitude, longitude]: Point, radius: number): Condition => ({
  area: { around: { latitude, longitude }, radius: radius * 1000, precision: 1000 },
});
export const farAround = (place: Point, radius: number): Condition => ({ ...around(place, radius), isFar: true });
/** The nearest to it first. */
export const from =
  ([latitude, longitude]: Point) =>
  (condition: Condition): Condition => ({ ...condition, area: { around: { latitude, longitude }, precision: 1000 } });
