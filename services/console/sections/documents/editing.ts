// Converts documents to editable text and back. Timestamps are written as {"@time": "2026-01-05T12:30:00Z"}.

import { createHash } from 'node:crypto';
import { decodeMap, encodeMap, type Json } from '#wire/encoding.ts';
import type { StoredMap } from '#wire/values.ts';

export function stringifyDocument(document: StoredMap): string {
  const sorted = Object.fromEntries(Object.entries(document).sort(([a], [b]) => a.localeCompare(b)));
  return JSON.stringify(encodeMap(sorted), (key, value) => (key === '@time' ? formatTime(value) : value), 2);
}

export function parseDocument(text: string): StoredMap {
  const map = JSON.parse(text, (key, value) => (key === '@time' ? parseTime(value) : value));
  if (typeof map !== 'object' || map === null || Array.isArray(map))
    throw new Error('A document must be a JSON object: { … }');
  return decodeMap(map);
}

function formatTime(value: Json): Json {
  const [seconds, nanoseconds] = value as [number, number];
  const fraction = String(nanoseconds).padStart(9, '0').replace(/0+$/, '');
  return new Date(seconds * 1000)
    .toISOString()
    .replace('.000Z', fraction && `.${fraction}`)
    .replace(/Z?$/, 'Z');
}

function parseTime(text: unknown): Json {
  const [, dateTime, fraction = ''] = /^(\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d)(?:\.(\d{1,9}))?Z$/.exec(String(text)) ?? [];
  const millis = Date.parse(`${dateTime}Z`);
  // `Date.parse` turns February 31 into March 3.
  if (Number.isNaN(millis) || !new Date(millis).toISOString().startsWith(String(dateTime)))
    throw new Error(`"@time" must have the format "2026-01-05T12:30:00Z", but is "${text}".`);
  return [millis / 1000, Number(fraction.padEnd(9, '0'))];
}

/** Returns a hash of the content. If the hash is different later, the document has changed. */
export function versionOf(document: StoredMap): string {
  return createHash('sha256').update(stringifyDocument(document)).digest('hex');
}
