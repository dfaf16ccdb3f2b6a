// For the tests of the records.

import { expect } from 'vitest';
import { decodeMap, encodeMap } from '#wire/encoding.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Stocked } from './record.ts';

/** A record with a document that holds every key of it, none with the value that stands for an absent one. */
export type Case = {
  kind: { name: string; fromMap(map: StoredMap, documentId?: string): Stocked };
  document: StoredMap;
  /** Read by the record, written by others. */
  alsoRead?: StoredMap;
};

/** The document goes from the database into a record and back, whole and with its keys in order. */
export function expectNoLoss({ kind, document, alsoRead }: Case): void {
  const record = kind.fromMap({ ...document, ...alsoRead }, document.id as string);
  expect(Object.keys(record.toMap())).toEqual(Object.keys(document));
  expect(record.toMap()).toEqual(document);
  expect(decodeMap(encodeMap(record.copy().toMap()))).toEqual(document);
  expect(record.changes()).toEqual({});
}
