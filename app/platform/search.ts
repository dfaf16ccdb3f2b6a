// Client for the search service.

import type { Json } from '#wire/encoding.ts';
import type { SearchAnswer, SearchIndexName, SearchParameters } from '#wire/search.ts';
import { fetchJson } from './http.ts';
import { identity } from './identity.ts';

export async function search(index: SearchIndexName, parameters: SearchParameters): Promise<SearchAnswer> {
  // The token does not change the results, but can shorten the wait: each signed-in user has a separate queue, while
  // all guests on the same network share one.
  const token = identity.latestToken;
  return (await fetchJson(`/services/search/${index}`, { body: parameters as Json, token })) as SearchAnswer;
}
