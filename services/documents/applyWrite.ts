// Computes the new state of a document from its current state and a write.

import { ArrayRemoval, ArrayUnion, Increment, ServiceError, type Write, type WriteValue } from '#wire/documents.ts';
import { encode } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import { isStoredMap, type Stored, type StoredMap } from '#wire/values.ts';

/**
 * Works out the next state of a document in memory and stores nothing; undefined stands for a
 * document that does not exist, both as input and as result. The kind of write decides which map
 * to start from and whether nested maps are merged or replaced. `merge` then goes through the
 * written keys, and `applyValue` calls it again for nested maps.
 */
export function applyWrite(document: StoredMap | undefined, write: Write): StoredMap | undefined {
  if (write.kind === 'delete') return undefined;
  if (write.kind === 'create' && document)
    throw new ServiceError('exists', `The document ${write.path} already exists.`);
  if (write.kind === 'create' || write.kind === 'replace') return merge({}, write.data, true);
  if (write.kind === 'merge') return merge(document ?? {}, write.data, true);
  if (write.kind !== 'update') throw new ServiceError('invalid', 'Unknown type of write.');
  if (!document)
    throw new ServiceError('document-deleted', `The document ${write.path} does not exist, so it cannot be updated.`);
  return merge(document, write.data, false);
}

/**
 * Copies the entries first, so the stored map stays unchanged and keys that the write does not
 * name are kept.
 */
function merge(map: StoredMap, data: { [key: string]: WriteValue }, deep: boolean): StoredMap {
  const merged = new Map(Object.entries(map));
  for (const [key, value] of Object.entries(data)) merged.set(key, applyValue(merged.get(key), value, deep));
  return Object.fromEntries(merged);
}

function applyValue(stored: Stored | undefined, value: WriteValue, deep: boolean): Stored {
  if (value instanceof ArrayUnion) {
    const list = Array.isArray(stored) ? [...stored] : [];
    // Compares with the growing list, so adding [2, 2] to [1] gives [1, 2].
    for (const added of value.values) if (!list.some((item) => isSame(item, added))) list.push(added);
    return list;
  }
  if (value instanceof ArrayRemoval) {
    const list = Array.isArray(stored) ? stored : [];
    return list.filter((item) => !value.values.some((removed) => isSame(item, removed)));
  }
  if (value instanceof Increment) return (typeof stored === 'number' ? stored : 0) + value.by;
  if (!isStoredMap(value)) return value as Stored;
  // Without `deep`, the nested map starts empty: updating { m: { k: 5 } } with { m: { k: new
  // Increment(2) } } gives 2 for k, not 7.
  return merge(deep && stored !== undefined && isStoredMap(stored) ? stored : {}, value, deep);
}

function isSame(a: Stored, b: Stored): boolean {
  return a === b || (typeof a === 'object' && typeof b === 'object' && sameJson(encode(a), encode(b)));
}
