// Requests and answers of the search service. In their keys, "nb" means "number of".

import type { Json } from './encoding.ts';

export const searchIndexes = ['listings', 'sponsored_ads'] as const;
export type SearchIndexName = (typeof searchIndexes)[number];

/** Latitude and longitude of each of the three corners. */
export type Triangle = [number, number, number, number, number, number];

export type SearchParameters = {
  /** Text typed by the user, such as "villa in Jeddah". Incomplete words also match. */
  query?: string;
  /**
   * Filters that were set before the user typed. They are ignored if `query` contradicts them, or if no record matches
   * both the filters and `query`. Filters outside `chosen` always apply.
   */
  chosen?: Pick<SearchParameters, 'kind' | 'facetFilters' | 'numericFilters'>;
  /** Category, such as "Flat for rent". Belongs in `chosen`, but older versions of the app send it at the top level. */
  kind?: string | undefined;
  /** Starts at 0. */
  page?: number;
  hitsPerPage?: number;
  /** A record must lie in one of the triangles. */
  insidePolygon?: Triangle[];
  /** Conditions of the form "key:value". All must match. In a nested list of conditions, one match is enough. */
  facetFilters?: (string | string[])[];
  /** Conditions of the form "key >= number" or "key <= number". All must match. */
  numericFilters?: string[];
  /** "latitude,longitude". Sorts the hits by their distance to this point. */
  aroundLatLng?: string;
  /** In metres. */
  aroundRadius?: number;
  /** In metres. Distances are rounded down to a multiple of this value before the hits are sorted. */
  aroundPrecision?: number;
  /** The visible area of the map. Hits in this area count as near (see `isFar`). Ignored if `query` names a place. */
  visibleArea?: Triangle[];
  /** Keys to return for each hit; all keys by default. With an empty list, only the number of hits is returned. */
  attributesToRetrieve?: string[];
};

/** A search result. Dates have the form `{ _seconds, _nanoseconds }`, points `{ _latitude, _longitude }`. */
export type Hit = { [key: string]: Json };

export type SearchAnswer = {
  hits: Hit[];
  nbHits: number;
  nbPages: number;
  page: number;
  hitsPerPage: number;
  /**
   * True if no advertisement matches all words of `query`. The hits then match only some of the words. For
   * example, the hits are not in the named district, but in a neighbouring one.
   */
  missesWords?: true;
  /** Whether even the nearest hits are far from the place in `query` or, without a place, from the visible map. */
  isFar?: true;
  /** Whether the filters in the request's `chosen` were ignored because no advertisement nearby matches them. */
  missesFilter?: true;
  /** Keys of those filters in the request's `chosen` that were applied. Filters that contradict `query` are ignored. */
  chosen?: string[];
};

export const maxHitsPerPage = 5000;
