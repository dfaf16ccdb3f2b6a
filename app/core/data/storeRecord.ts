// Records on their way into the database. The caller's record takes on what was stored only once it is: after a failure
// it is as it was, with its picked files still in it.

import { action } from 'mobx';
import type { Path } from '#wire/documents.ts';
import type { Stocked } from '../models/record.ts';
import { FirestoreService } from './FirestoreService.ts';
import { succeeds } from './logFailure.ts';
import { type Making, storeOnce } from './storeOnce.ts';

type Storable<Values> = Values & Stocked<Values>;

const storedHere = new WeakSet<object>();

/** The record says what is stored now. Screens may follow it. */
export const takeOn = action(<Of extends Stocked>(record: Of, stored: Partial<Of>): void => {
  Object.assign(record, stored).remember();
});

/**
 * Stores a record as a new document, once. It takes on what stands there. When it is sent again after that, what was
 * changed on it is written.
 */
export async function storeRecord<Values extends { id: string | undefined }>(
  collection: Path,
  record: Storable<Values>,
  { complete = async () => ({}), ...making }: Partial<Making<Storable<Values>, Partial<Values>>> = {},
): Promise<void> {
  if (storedHere.has(record)) return storeChanges(`${collection}/${record.id}`, record);
  const made = await storeOnce(collection, record, {
    ...making,
    complete: async (id) => record.copy({ ...(await complete(id)), id }),
  });
  takeOn(record, made);
  storedHere.add(record);
}

/** As `storeRecord`, for callers who only ask whether it worked. */
export function storeNew<Values extends { id: string | undefined }>(
  collection: Path,
  record: Storable<Values>,
  making?: Partial<Making<Storable<Values>, Partial<Values>>>,
): Promise<boolean> {
  return succeeds(collection, () => storeRecord(collection, record, making));
}

/** Writes what was changed on a record since it was read. */
export async function storeChanges(path: Path, record: Stocked): Promise<void> {
  const data = record.changes();
  if (Object.keys(data).length === 0) return;
  await FirestoreService.instance.update({ path, data });
  record.remember();
}
