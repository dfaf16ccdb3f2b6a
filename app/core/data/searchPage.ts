import { search } from '#platform/search.ts';
import type { Hit, SearchIndexName, SearchParameters } from '#wire/search.ts';
import { logFailure } from './logFailure.ts';
import type { Page } from './Page.ts';

/**
 * One page of what the search service finds, as records. A hit that cannot be read is left out, and a search that fails
 * finds nothing. The next page is asked for by its number.
 */
export async function searchPage<T>(
  index: SearchIndexName,
  parameters: SearchParameters,
  builder: (hit: Hit) => T,
): Promise<Page<T, number> & { total: number }> {
  try {
    const { hits, nbHits, nbPages, page, ...notes } = await search(index, parameters);
    const items = hits.flatMap((hit) => {
      try {
        return [builder(hit)];
      } catch (error) {
        logFailure(`${index}/${hit.id}`, error);
        return [];
      }
    });
    return { items, next: page + 1 < nbPages ? page + 1 : undefined, total: nbHits, ...notes };
  } catch (error) {
    logFailure(index, error);
    return { items: [], total: 0, hasFailed: true };
  }
}
