import type { Json } from '#wire/encoding.ts';
import { parseNumber } from './search/parseNumber.ts';

/** Parses a rating: a number from 0 to 5, or the same as text. */
export function parseStars(value: unknown): number | undefined {
  const stars = parseNumber(value as Json);
  return stars !== undefined && stars >= 0 && stars <= 5 ? stars : undefined;
}
