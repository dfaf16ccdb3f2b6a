// The hosted search service.

import type { Json } from '#wire/encoding.ts';
import type { SearchAnswer, SearchIndexName, SearchParameters } from '#wire/search.ts';
import { ask } from './http.ts';
import { identity } from './identity.ts';

export async function search(index: SearchIndexName, parameters: SearchParameters): Promise<SearchAnswer> {
  // Everybody finds the same. But who says who they are does not wait for all others in their network.
  const token = identity.latestToken;
  return (await ask(`/services/search/${index}`, { body: parameters as Json, token })) as SearchAnswer;
}
