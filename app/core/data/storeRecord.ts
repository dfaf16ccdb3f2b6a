// Stores records in the database. The caller's record changes only after a successful write. After a failure it still
// holds the picked files, so the user can retry.

import { action } from 'mobx';
import type { Path } from '#wire/documents.ts';
import type { Stocked } from '../models/record.ts';
import { FirestoreService } from './FirestoreService.ts';
import { succeeds } from './logFailure.ts';
import { type Making, storeOnce } from './storeOnce.ts';

type Storable<Values> = Values & Stocked<Values>;

const createdRecords = new WeakSet<object>();

/** Copies the stored values into the record. This is a MobX action because screens may observe the record. */
export const takeOn = action(<Of extends Stocked>(record: Of, stored: Partial<Of>): void => {
  Object.assign(record, stored).remember();
});

/**
 * Creates a document from a record, and copies the stored values back into the record. Later calls with the same record
 * update the document with the changes since then.
 */
export async function storeRecord<Values extends { id: string | undefined }>(
  collection: Path,
  record: Storable<Values>,
  { complete = async () => ({}), ...options }: Partial<Making<Storable<Values>, Partial<Values>>> = {},
): Promise<void> {
  if (createdRecords.has(record)) return storeChanges(`${collection}/${record.id}`, record);
  const created = await storeOnce(collection, record, {
    ...options,
    complete: async (id) => record.copy({ ...(await complete(id)), id }),
  });
  takeOn(record, created);
  createdRecords.add(record);
}

/** Like `storeRecord`, but returns whether it succeeded. See `succeeds`. */
export function storeNew<Values extends { id: string | undefined }>(
  collection: Path,
  record: Storable<Values>,
  options?: Partial<Making<Storable<Values>, Partial<Values>>>,
): Promise<boolean> {
  return succeeds(collection, () => storeRecord(collection, record, options));
}

/** Writes the fields of a record that have changed since it was read or last stored. */
export async function storeChanges(path: Path, record: Stocked): Promise<void> {
  const data = record.changes();
  if (Object.keys(data).length === 0) return;
  await FirestoreService.instance.update({ path, data });
  record.remember();
}
