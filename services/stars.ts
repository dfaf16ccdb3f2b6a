import type { Json } from '#wire/encoding.ts';
import { parseNumber } from './search/parseNumber.ts';

/** Parses a rating: a number from 0 to 5, or the same as text. */
export function starsIn(given: unknown): number | undefined {
  const stars = parseNumber(given as Json);
  return stars !== undefined && stars >= 0 && stars <= 5 ? stars : undefined;
}
