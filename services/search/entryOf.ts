// What an index keeps of a hit, to find it by.

import type { Json } from '#wire/encoding.ts';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import type { IndexDefinition } from './indexes.ts';
import { numberIn } from './numberIn.ts';
import { wordsIn } from './wordsOf.ts';

export type Entry = {
  latitude?: number;
  longitude?: number;
  /** In seconds, with fractions. */
  published: number;
  active: boolean;
  /** "key:value" */
  facets: string[];
  /** By key; "key.inner" for those inside a map. */
  numbers: Record<string, number[]>;
  words: string[];
};

export function entryOf(document: StoredMap, { hitOf, answersIn, texts }: IndexDefinition): Entry {
  const { location_point: place, date_time: date } = document;
  const hit = hitOf(document);
  // In a question a dot leads into a map: a key with a dot of its own would pass for what stands there.
  const own = Object.entries(hit).filter(([key]) => !key.includes('.'));
  const values = [...own, ...answersIn(hit)];
  const facets = values.flatMap(([key, value]) => simpleValues(value).map((one) => facetOf(key, String(one))));
  const numbers = numbersIn(values);
  return {
    ...(place instanceof GeoPoint && { latitude: place.latitude, longitude: place.longitude }),
    published: date instanceof Timestamp ? date.seconds + date.nanoseconds / 1e9 : 0,
    active: hit.is_active === true,
    facets: [...new Set(facets)],
    numbers: Object.fromEntries(numbers),
    words: texts.flatMap((key) => wordsIn(hit[key])),
  };
}

const longestFacet = 300;

/**
 * Of a value, letter case and blanks around make no difference, and nobody filters by what comes late in a long text. Keys
 * count letter by letter, as for whoever decides who may write them.
 */
export function facetOf(key: string, value: string): string {
  return `${key}:${value.trim().toLowerCase()}`.slice(0, longestFacet);
}

function numbersIn(values: [key: string, value: Json | undefined][]): Map<string, number[]> {
  const numbers = new Map<string, number[]>();
  const take = (key: string, value: Json | undefined) => {
    if (value && typeof value === 'object' && !Array.isArray(value))
      for (const [inner, held] of Object.entries(value)) take(`${key}.${inner}`, held);
    for (const number of simpleValues(value).flatMap((one) => numberIn(one) ?? []))
      numbers.set(key, [...(numbers.get(key) ?? []), number]);
  };
  for (const [key, value] of values) take(key, value);
  return numbers;
}

/** A list counts by each of its elements. */
function simpleValues(value: Json | undefined): (string | number | boolean)[] {
  const list = Array.isArray(value) ? value : [value];
  return list.filter((one) => typeof one === 'string' || typeof one === 'number' || typeof one === 'boolean');
}
