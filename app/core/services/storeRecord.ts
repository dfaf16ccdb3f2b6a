// Records on their way into the database. The caller's record takes on what was stored only once it is: after a failure
// it is as it was, with its picked files still in it.

import type { Path } from '#wire/documents.ts';
import type { Stocked } from '../models/record.ts';
import { FirestoreService } from './FirestoreService.ts';
import { succeeds } from './logFailure.ts';

/**
 * Stores a record as a new document and answers whether that worked. `complete` gives what is known only then, such as
 * the addresses of uploaded files.
 */
export function storeNew<Values extends { id: string | undefined }>(
  collection: Path,
  record: Values & Stocked<Values>,
  complete: (id: string) => Promise<Partial<Values>> = async () => ({}),
): Promise<boolean> {
  const reference = FirestoreService.instance.getNewDocumentReference(collection);
  return succeeds(reference.path, async () => {
    const stored = record.copy({ ...(await complete(reference.id)), id: reference.id });
    await reference.set(stored.toMap());
    Object.assign(record, stored).remember();
  });
}

/** Writes what was changed on a record since it was read. */
export async function storeChanges(path: Path, record: Stocked): Promise<void> {
  await FirestoreService.instance.update({ path, data: record.changes() });
  record.remember();
}
