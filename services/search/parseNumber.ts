import type { Json } from '#wire/encoding.ts';

/** Reads a number that may be stored as a string, as forms do. */
export function parseNumber(value: Json | undefined): number | undefined {
  const number = typeof value === 'string' && /^\s*[-+]?\d+(\.\d+)?\s*$/.test(value) ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined;
}
