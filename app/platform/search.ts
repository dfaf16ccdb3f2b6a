// Client for the search service.

import type { Json } from '#wire/encoding.ts';
import type { SearchAnswer, SearchIndexName, SearchParameters } from '#wire/search.ts';
import { fetchJson } from './http.ts';
import { identity } from './identity.ts';

export async function search(index: SearchIndexName, parameters: SearchParameters): Promise<SearchAnswer> {
  // The token does not change the results, but it can shorten the wait: without it, the search shares a queue with
  // those of all guests in the same network.
  const token = identity.latestToken;
  return (await fetchJson(`/services/search/${index}`, { body: parameters as Json, token })) as SearchAnswer;
}
