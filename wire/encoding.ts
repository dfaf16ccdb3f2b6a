// JSON encoding of stored values, used between the app and the services and in the database. A timestamp is
// {"@time":[seconds,nanoseconds]}, a point {"@point":[latitude,longitude]}. A map that could be mistaken for one of
// them is wrapped in {"@map":…}. PostgreSQL sorts timestamps and points in this format correctly as `jsonb` values.

import { GeoPoint, type Stored, type StoredMap, Timestamp } from './values.ts';

export type Json = null | boolean | number | string | Json[] | JsonMap;
export type JsonMap = { [key: string]: Json };

export function encode(value: Stored): Json {
  if (value === null || typeof value === 'string' || typeof value === 'boolean') return value;
  if (typeof value === 'number') {
    if (!Number.isFinite(value)) throw new TypeError('Only finite numbers can be stored.');
    return value;
  }
  if (value instanceof Timestamp) return { '@time': [value.seconds, value.nanoseconds] };
  if (value instanceof GeoPoint) return { '@point': [value.latitude, value.longitude] };
  if (Array.isArray(value)) return value.map(encode);
  if (typeof value !== 'object') throw new TypeError(`A ${typeof value} cannot be stored.`);
  const map = encodeMap(value);
  const keys = Object.keys(map);
  return keys.length === 1 && keys[0]?.startsWith('@') ? { '@map': map } : map;
}

/**
 * Encodes a map for `decodeMap`. Unlike `encode`, this function never wraps the map itself in "@map", because
 * `decodeMap` always returns a map and not a timestamp or a point.
 */
export function encodeMap(map: StoredMap): JsonMap {
  const json: JsonMap = Object.create(null);
  for (const key of Object.keys(map)) {
    const value = map[key];
    if (value !== undefined) json[key] = encode(value);
  }
  return json;
}

export function decode(json: Json): Stored {
  if (json === null || typeof json !== 'object') return json;
  if (Array.isArray(json)) return json.map(decode);
  const keys = Object.keys(json);
  if (keys.length === 1 && keys[0]?.startsWith('@')) {
    const value = json[keys[0]];
    const pair = value as [number, number];
    if (keys[0] === '@time') return new Timestamp(pair[0], pair[1]);
    // Convert coordinates that were sent as strings. GeoPoint accepts strings, but the map on the screen would crash.
    if (keys[0] === '@point') return new GeoPoint(Number(pair[0]), Number(pair[1]));
    if (keys[0] === '@map') return decodeMap(value as JsonMap);
  }
  return decodeMap(json);
}

export function decodeMap(json: JsonMap): StoredMap {
  const map: StoredMap = {};
  for (const key of Object.keys(json)) {
    // Assigning to "__proto__" would set the map's prototype instead of adding a key.
    const value = decode(json[key] as Json);
    if (key === '__proto__')
      Object.defineProperty(map, key, { value, enumerable: true, configurable: true, writable: true });
    else map[key] = value;
  }
  return map;
}
