import type { Json } from '#wire/encoding.ts';

/** Also accepts strings such as "120", because forms store numbers as strings. */
export function parseNumber(value: Json | undefined): number | undefined {
  const number = typeof value === 'string' && /^\s*[-+]?\d+(\.\d+)?\s*$/.test(value) ? Number(value) : value;
  return typeof number === 'number' && Number.isFinite(number) ? number : undefined;
}
