// The hosted search service.

import type { Json } from '#wire/encoding.ts';
import type { SearchAnswer, SearchIndexName, SearchParameters } from '#wire/search.ts';
import { ask } from './http.ts';

export async function search(index: SearchIndexName, parameters: SearchParameters): Promise<SearchAnswer> {
  return (await ask(`/services/search/${index}`, { body: parameters as Json })) as SearchAnswer;
}
