// Type checks for stored values. Apps leave out documents that they cannot parse, so an invalid value written by one
// user would remove the document from another user's list.

import type { JsonMap } from '#wire/documentMessages.ts';
import { decode, type Json } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import { GeoPoint, isStoredMap, Timestamp } from '#wire/values.ts';
import type { Test } from './access.ts';

export type Kind = (value: Json) => boolean;

export const text: Kind = (value) => typeof value === 'string';
export const truth: Kind = (value) => typeof value === 'boolean';
/** Numbers with more than 15 digits are not exact, and apps cannot parse numbers with hundreds of digits. */
const isShort = (value: Json) => !(Math.abs(Number(value)) >= 1e15);
/** Also accepts texts, because the answers of a form are stored as texts under the same keys. */
export const number: Kind = (value) => (text(value) || typeof value === 'number') && isShort(value);
export const wholeNumber: Kind = (value) =>
  (typeof value === 'string' ? /^\s*-?\d+\s*$/.test(value) : Number.isInteger(value)) && isShort(value);
export const moment: Kind = (value) => decode(value) instanceof Timestamp;
export const point: Kind = (value) => decode(value) instanceof GeoPoint;
export const map: Kind = (value) => isStoredMap(decode(value));
export const mapOf =
  (kind: Kind): Kind =>
  (value) =>
    map(value) && Object.values(value as JsonMap).every((held) => held === null || kind(held));
export const listOf =
  (kind: Kind): Kind =>
  (value) =>
    Array.isArray(value) && value.every(kind);

/**
 * Tests the values of the given keys, which are separated by spaces. Unchanged values are accepted, because they may
 * have been stored before this check existed.
 */
export function areOfKinds(...named: (readonly [kind: Kind, keys: string])[]): Test {
  const kinds = new Map(named.flatMap(([kind, keys]) => keys.split(' ').map((key) => [key, kind] as const)));
  return ({ before, after = {} }) =>
    Object.entries(after).every(
      ([key, value]) => value === null || (before && sameJson(before[key], value)) || (kinds.get(key)?.(value) ?? true),
    );
}
