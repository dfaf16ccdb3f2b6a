// Records on their way into the database. The caller's record takes on what was stored only once it is: after a failure
// it is as it was, with its picked files still in it.

import { type Path, ServiceError } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Stocked } from '../models/record.ts';
import { type DocumentReference, FirestoreService } from './FirestoreService.ts';
import { succeeds } from './logFailure.ts';

/** By the records and forms that the documents come from. */
const chosenIds = new WeakMap<object, string>();

/** The id of the document that there was a try to make of this record or form. */
export const chosenIdOf = (form: object) => chosenIds.get(form);

/**
 * Makes one document, however often it is tried: a request that the app has given up on can still arrive. So the id is
 * chosen at the first try, and kept with the record or form that the document comes from. Where an earlier try has
 * arrived after all, nothing more is stored, and the answer is what stands there.
 */
export async function storeOnce(
  collection: Path,
  form: object,
  store: (reference: DocumentReference) => Promise<void>,
): Promise<StoredMap | undefined> {
  const earlier = chosenIds.get(form);
  const reference = FirestoreService.instance.getDocumentReference(`${collection}/${earlier ?? newId()}`);
  chosenIds.set(form, reference.id);
  const stored = earlier && (await lookFor(reference.path));
  if (stored) return stored;
  try {
    await store(reference);
    return undefined;
  } catch (error) {
    // The earlier try may have arrived in this very moment.
    const late = earlier && (await lookFor(reference.path).catch(() => undefined));
    if (late) return late;
    throw error;
  }
}

/** What the rules refuse to show is not there yet: whoever has stored it may see it. */
function lookFor(path: Path): Promise<StoredMap | undefined> {
  return FirestoreService.instance.getDocumentSnapshot({ path, builder: (map) => map }).catch((error) => {
    if (error instanceof ServiceError && error.code === 'refused') return undefined;
    throw error;
  });
}

type Storable<Values> = Values & Stocked<Values>;
type Complete<Values> = (id: string) => Promise<Partial<Values>>;

/**
 * Stores a record as a new document, once. `complete` gives what is known only then, such as the addresses of uploaded
 * files.
 */
export async function storeRecord<Values extends { id: string | undefined }>(
  collection: Path,
  record: Storable<Values>,
  complete: Complete<Values> = async () => ({}),
): Promise<void> {
  const stored = await storeOnce(collection, record, async (reference) => {
    const completed = record.copy({ ...(await complete(reference.id)), id: reference.id });
    await reference.set(completed.toMap());
    Object.assign(record, completed).remember();
  });
  if (stored) takeOn(record, stored);
}

/** As `storeRecord`, for callers who only ask whether it worked. */
export function storeNew<Values extends { id: string | undefined }>(
  collection: Path,
  record: Storable<Values>,
  complete?: Complete<Values>,
): Promise<boolean> {
  return succeeds(collection, () => storeRecord(collection, record, complete));
}

/** From here on the record is what stands in its document. */
export function takeOn<Made extends Stocked>(record: Made, stored: StoredMap): void {
  const kind = record.constructor as unknown as { fromMap(map: StoredMap): Made };
  // The copy holds also what a record reads late.
  Object.assign(record, kind.fromMap(stored).copy()).remember();
}

/** Writes what was changed on a record since it was read. */
export async function storeChanges(path: Path, record: Stocked): Promise<void> {
  await FirestoreService.instance.update({ path, data: record.changes() });
  record.remember();
}
