// Stores records in the database. After a successful write, the caller's record is updated with the stored values, such
// as the id and the URLs of uploaded files. After a failure it still holds the picked files, so the user can retry.

import { action } from 'mobx';
import type { Path } from '#wire/documents.ts';
import type { StoredRecord } from '../models/record.ts';
import { FirestoreService } from './FirestoreService.ts';
import { trySucceeds } from './logFailure.ts';
import { type CreateOptions, storeOnce } from './storeOnce.ts';

type Storable<Values> = Values & StoredRecord<Values>;

const createdRecords = new WeakSet<object>();

/** Copies the stored values into the record. This is a MobX action because screens may observe the record. */
export const applyStored = action(<T extends StoredRecord>(record: T, stored: Partial<T>): void => {
  Object.assign(record, stored).markStored();
});

/**
 * Creates a document from a record, and copies the stored values back into the record. If an earlier call has already
 * created the document, only updates the changed fields.
 */
export async function storeRecord<Values extends { id: string | undefined }>(
  collection: Path,
  record: Storable<Values>,
  { prepare = async () => ({}), ...options }: Partial<CreateOptions<Storable<Values>, Partial<Values>>> = {},
): Promise<void> {
  if (createdRecords.has(record)) return storeChanges(`${collection}/${record.id}`, record);
  const created = await storeOnce(collection, record, {
    ...options,
    prepare: async (id) => record.copy({ ...(await prepare(id)), id }),
  });
  applyStored(record, created);
  createdRecords.add(record);
}

/** Calls `storeRecord` and returns whether it succeeded. Errors that the app can explain to the user are thrown. */
export function tryStoreRecord<Values extends { id: string | undefined }>(
  collection: Path,
  record: Storable<Values>,
  options?: Partial<CreateOptions<Storable<Values>, Partial<Values>>>,
): Promise<boolean> {
  return trySucceeds(collection, () => storeRecord(collection, record, options));
}

/** Writes the fields of a record that have changed since it was read or last stored. */
export async function storeChanges(path: Path, record: StoredRecord): Promise<void> {
  const data = record.changes();
  if (Object.keys(data).length === 0) return;
  await FirestoreService.instance.update({ path, data });
  record.markStored();
}
