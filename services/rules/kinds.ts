// Of which kind the values under some keys are. An app leaves out what it cannot read, so one person's odd value would
// take a document out of another's list.

import type { JsonMap } from '#wire/documentMessages.ts';
import { decode, type Json } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import { GeoPoint, isStoredMap, Timestamp } from '#wire/values.ts';
import type { Test } from './access.ts';

export type Kind = (value: Json) => boolean;

export const text: Kind = (value) => typeof value === 'string';
export const truth: Kind = (value) => typeof value === 'boolean';
/** No number is exact with more than 15 digits, and with some hundred no app can read it. */
const isShort = (value: Json) => !(Math.abs(Number(value)) >= 1e15);
/** The answers of a form are texts, and stand under the same keys. */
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

/** Each kind with its keys. What was stored before this was asked for stays as it is. */
export function areOfKinds(...named: (readonly [kind: Kind, keys: string])[]): Test {
  const kinds = new Map(named.flatMap(([kind, keys]) => keys.split(' ').map((key) => [key, kind] as const)));
  return ({ before, after = {} }) =>
    Object.entries(after).every(
      ([key, value]) => value === null || (before && sameJson(before[key], value)) || (kinds.get(key)?.(value) ?? true),
    );
}
