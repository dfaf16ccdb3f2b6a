// Type checks for stored values. Apps leave out documents that they cannot parse, so an invalid value written by one
// user would remove the document from another user's list.

import { decode, type Json, type JsonMap } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import { GeoPoint, isStoredMap, Timestamp } from '#wire/values.ts';
import type { Test } from './access.ts';

export type ValueType = (value: Json) => boolean;

export const text: ValueType = (value) => typeof value === 'string';
export const boolean: ValueType = (value) => typeof value === 'boolean';
/** Numbers with more than 15 digits are not exact, and apps cannot parse numbers with hundreds of digits. */
const isShort = (value: Json) => !(Math.abs(Number(value)) >= 1e15);
/** Accepts texts too, because apps store the content of number fields as text. */
export const number: ValueType = (value) => (text(value) || typeof value === 'number') && isShort(value);
export const wholeNumber: ValueType = (value) =>
  (typeof value === 'string' ? /^\s*-?\d+\s*$/.test(value) : Number.isInteger(value)) && isShort(value);
export const timestamp: ValueType = (value) => decode(value) instanceof Timestamp;
export const point: ValueType = (value) => decode(value) instanceof GeoPoint;
export const map: ValueType = (value) => isStoredMap(decode(value));
export const mapOf =
  (type: ValueType): ValueType =>
  (value) =>
    map(value) && Object.values(value as JsonMap).every((item) => item === null || type(item));
export const listOf =
  (type: ValueType): ValueType =>
  (value) =>
    Array.isArray(value) && value.every(type);

/**
 * Tests the values of the given keys, which are separated by spaces. Unchanged values are accepted, because they may
 * have been stored before this check existed.
 */
export function haveTypes(...typesAndKeys: (readonly [type: ValueType, keys: string])[]): Test {
  const typesByKey = new Map(
    typesAndKeys.flatMap(([kind, keys]) => keys.split(' ').map((key) => [key, kind] as const)),
  );
  return ({ before, after = {} }) =>
    Object.entries(after).every(
      ([key, value]) =>
        value === null || (before && sameJson(before[key], value)) || (typesByKey.get(key)?.(value) ?? true),
    );
}
