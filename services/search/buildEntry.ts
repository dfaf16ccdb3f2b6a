// Builds the index entry of a document, which contains all values and words that a search can match.

import type { Json } from '#wire/encoding.ts';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import type { IndexDefinition } from './indexes.ts';
import { indexTermsOf } from './indexTermsOf.ts';
import { parseNumber } from './parseNumber.ts';

type IndexEntry = {
  latitude?: number;
  longitude?: number;
  /** Unix time in seconds, with fractions. */
  published: number;
  active: boolean;
  /** "key:value" */
  facets: string[];
  /** Numbers by the key of their field. A number in a nested field has the key "outer.inner". */
  numbers: Record<string, number[]>;
  words: string[];
};

export function buildEntry(document: StoredMap, index: IndexDefinition): IndexEntry {
  const { hitOf, filterValuesOf } = index;
  const { location_point: place, date_time: date } = document;
  const hit = hitOf(document);
  // In queries, "a.b" means the field "b" of the object "a". A top-level key that contains a dot could be mistaken for
  // such a field, so it is not indexed.
  const fields = Object.entries(hit).filter(([key]) => !key.includes('.') && !unindexedKeys.includes(key));
  const values = [fields, filterValuesOf(hit)].flatMap((pairs) =>
    pairs.flatMap(([key, value]) => flattenValue(key, value)).slice(0, maxValues),
  );
  const facets = values.flatMap(({ key, value, isInner }) => (isInner ? [] : facetOf(key, String(value))));
  return {
    ...(place instanceof GeoPoint && { latitude: place.latitude, longitude: place.longitude }),
    published: date instanceof Timestamp ? date.seconds + date.nanoseconds / 1e9 : 0,
    active: hit.is_active === true,
    facets: [...new Set(facets)],
    numbers: numbersIn(values),
    words: indexTermsOf(hit, index).slice(0, maxWords),
  };
}

/** These fields are not indexed: no filter uses them, and they would take up half of the index. */
const unindexedKeys = ['description', 'images_urls', 'video_urls', 'thumbnail_url', 'qr_code', 'qr_image'];

/**
 * Limits against abuse, far above the size of any regular advertisement. Each view of an advertisement rewrites its
 * index entry, so large entries are expensive.
 */
const maxValues = 1000;
const maxWords = 5000;
const maxFacetLength = 300;

/**
 * Returns "key:value" in the form that the index stores: the value without surrounding whitespace, in lower case, and
 * cut off if it is long. Keys stay case-sensitive. Otherwise, a field "IS_PAID", which any advertiser may write, would
 * count as the protected field "is_paid".
 */
export function facetOf(key: string, value: string): string {
  return `${key}:${value.trim().toLowerCase()}`.slice(0, maxFacetLength);
}

function numbersIn(values: FieldValue[]): Record<string, number[]> {
  const numbers = new Map<string, number[]>();
  for (const { key, value } of values) {
    const number = parseNumber(value);
    if (number !== undefined) numbers.set(key, [...(numbers.get(key) ?? []), number]);
  }
  return Object.fromEntries(numbers);
}

type FieldValue = { key: string; value: string | number | boolean; isInner: boolean };

/**
 * Returns the elements of an array or the fields of an object. Fields of an object (`isInner`) are indexed only if they
 * are numbers.
 */
function flattenValue(key: string, value: Json | undefined, isInner = false): FieldValue[] {
  if (value && typeof value === 'object' && !Array.isArray(value))
    return Object.entries(value).flatMap(([innerKey, inner]) => flattenValue(`${key}.${innerKey}`, inner, true));
  return [value]
    .flat()
    .flatMap((value) =>
      (value && typeof value === 'object') || value === undefined || value === null ? [] : { key, value, isInner },
    );
}
