// Checks whether records keep all data when they are read and written.

import { expect } from 'vitest';
import type { StoredRecord } from '#core/models/record.ts';
import { decodeMap, encodeMap } from '#wire/encoding.ts';
import type { StoredMap } from '#wire/values.ts';

/** A record class, and a document with a non-default value for every key that the record writes. */
export type RoundTripCase = {
  kind: { name: string; fromMap(map: StoredMap, documentId?: string): StoredRecord };
  document: StoredMap;
  /** Keys that the record reads but does not write. */
  alsoRead?: StoredMap;
};

/** Checks that reading and writing the document preserves its values, its keys and their order. */
export function expectRoundTrip({ kind, document, alsoRead }: RoundTripCase): void {
  const record = kind.fromMap({ ...document, ...alsoRead }, document.id as string);
  const hint = 'The test document must have all keys that the record writes, in the same order';
  expect(Object.keys(record.toMap()), hint).toEqual(Object.keys(document));
  expect(record.toMap()).toEqual(document);
  expect(decodeMap(encodeMap(record.copy().toMap()))).toEqual(document);
  expect(record.changes()).toEqual({});
}
