// Converts documents to editable text and back. Timestamps are written as {"@time": "2026-01-05T12:30:00Z"}.

import { createHash } from 'node:crypto';
import { decodeMap, encodeMap, type Json } from '#wire/encoding.ts';
import type { StoredMap } from '#wire/values.ts';

export function asText(document: StoredMap): string {
  const sorted = Object.fromEntries(Object.entries(document).sort(([a], [b]) => a.localeCompare(b)));
  return JSON.stringify(encodeMap(sorted), (key, value) => (key === '@time' ? asDate(value) : value), 2);
}

export function fromText(text: string): StoredMap {
  const map = JSON.parse(text, (key, value) => (key === '@time' ? fromDate(value) : value));
  if (typeof map !== 'object' || map === null || Array.isArray(map))
    throw new Error('A document must be a JSON object: { … }');
  return decodeMap(map);
}

function asDate(value: Json): Json {
  const [seconds, nanoseconds] = value as [number, number];
  const fraction = String(nanoseconds).padStart(9, '0').replace(/0+$/, '');
  return new Date(seconds * 1000)
    .toISOString()
    .replace('.000Z', fraction && `.${fraction}`)
    .replace(/Z?$/, 'Z');
}

function fromDate(text: unknown): Json {
  const [, second, fraction = ''] = /^(\d{4}-\d\d-\d\dT\d\d:\d\d:\d\d)(?:\.(\d{1,9}))?Z$/.exec(String(text)) ?? [];
  const millis = Date.parse(`${second}Z`);
  // `Date.parse` turns February 31 into March 3.
  if (Number.isNaN(millis) || !new Date(millis).toISOString().startsWith(String(second)))
    throw new Error(`"@time" must have the format "2026-01-05T12:30:00Z", but is "${text}".`);
  return [millis / 1000, Number(fraction.padEnd(9, '0'))];
}

/** A hash of the content, to notice that a document has changed. */
export function versionOf(document: StoredMap): string {
  return createHash('sha256').update(asText(document)).digest('hex');
}
