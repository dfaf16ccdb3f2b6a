import { encodeMap, type Json } from '#wire/encoding.ts';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';

/** What of an object a tab can keep, by its names: all but files, records and what else only this page has. */
export function plainOf(holder: object): { [key: string]: Json } {
  return encodeMap(Object.fromEntries(Object.entries(holder).filter(([, value]) => isPlain(value))) as StoredMap);
}

const isPlain = (value: unknown): boolean =>
  Object(value) !== value ||
  value instanceof GeoPoint ||
  value instanceof Timestamp ||
  ([Object.prototype, Array.prototype].includes(Object.getPrototypeOf(value)) &&
    Object.values(value as object).every(isPlain));
