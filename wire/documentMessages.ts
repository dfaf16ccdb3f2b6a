// Messages with which the app reads and writes documents, and the JSON encoding of queries and writes.

import {
  ArrayRemoval,
  ArrayUnion,
  type Condition,
  Increment,
  type Path,
  type Query,
  type Write,
  type WriteMap,
  type WriteValue,
} from './documents.ts';
import { decode, encode, type Json, type JsonMap } from './encoding.ts';
import { isStoredMap, type Stored } from './values.ts';

export const documentsTopic = 'documents';

/** The services answer `read` with the document or null, `query` with a list of `FoundJson`, and `write` with null. */
export type DocumentsRequest = { read: Path } | { query: Json } | { write: Json[] };

export type DocumentsSubscription = { read: Path } | { query: Json };

export type FoundJson = { id: string; data: JsonMap };

/** Current result of a subscription: all ids in order, and the data of the documents that are new or have changed. */
export type SubscriptionUpdate = { ids: string[]; changed: { [id: string]: JsonMap } };

export function encodeQuery(query: Query): Json {
  const { collection, where = [], order = [], limit, after } = query;
  return {
    collection,
    where: where.map(({ key, is, value }) => ({ key, is, value: encode(value) })),
    order: order.map(({ key, descending = false }) => ({ key, descending })),
    ...(limit !== undefined && { limit }),
    ...(after && { after: after.map(encode) }),
  };
}

/** Throws a TypeError or RangeError if the JSON is not a valid query. */
export function decodeQuery(json: Json): Query {
  const { collection, where, order, limit, after } = json as JsonMap & { where: JsonMap[]; order: JsonMap[] };
  return {
    collection: String(collection),
    where: where.map(({ key, is, value }) => ({ key: String(key), is, value: decode(value as Json) }) as Condition),
    order: order.map(({ key, descending }) => ({ key: String(key), descending: descending === true })),
    ...(limit !== undefined && { limit: Number(limit) }),
    ...(after !== undefined && { after: (after as Json[]).map(decode) }),
  };
}

export function encodeWrite(write: Write): Json {
  const { kind, path } = write;
  return write.kind === 'delete' ? { kind, path } : { kind, path, data: encodeWrittenMap(write.data) };
}

/** Throws a TypeError or RangeError if the JSON is not a valid write. */
export function decodeWrite(json: Json): Write {
  const { kind, path, data } = json as { kind: Write['kind']; path: Path; data: JsonMap };
  return kind === 'delete' ? { kind, path } : { kind, path, data: decodeWrittenMap(data) };
}

function encodeWritten(value: WriteValue): Json {
  if (value instanceof ArrayUnion) return { '@union': value.values.map(encode) };
  if (value instanceof ArrayRemoval) return { '@removal': value.values.map(encode) };
  if (value instanceof Increment) return { '@increment': encode(value.by) };
  if (!isStoredMap(value)) return encode(value as Stored);
  const map = encodeWrittenMap(value);
  const keys = Object.keys(map);
  return keys.length === 1 && keys[0]?.startsWith('@') ? { '@map': map } : map;
}

function encodeWrittenMap(map: WriteMap): JsonMap {
  const json: JsonMap = Object.create(null);
  for (const key of Object.keys(map)) if (map[key] !== undefined) json[key] = encodeWritten(map[key]);
  return json;
}

function decodeWritten(json: Json): WriteValue {
  if (json === null || typeof json !== 'object' || Array.isArray(json)) return decode(json);
  const keys = Object.keys(json);
  const [tag] = keys;
  if (keys.length !== 1 || !tag?.startsWith('@')) return decodeWrittenMap(json);
  const content = json[tag] as Json;
  if (tag === '@union') return new ArrayUnion((content as Json[]).map(decode));
  if (tag === '@removal') return new ArrayRemoval((content as Json[]).map(decode));
  if (tag === '@increment') return new Increment(content as number);
  if (tag === '@map') return decodeWrittenMap(content as JsonMap);
  return decode(json);
}

function decodeWrittenMap(json: JsonMap): WriteMap {
  return Object.fromEntries(Object.entries(json).map(([key, value]) => [key, decodeWritten(value)]));
}
