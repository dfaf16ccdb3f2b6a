import { search } from '#platform/search.ts';
import type { Hit, SearchIndexName, SearchParameters } from '#wire/search.ts';
import { logFailure } from './logFailure.ts';
import type { Page } from './Page.ts';

/**
 * Returns one page of search results as records. Results that `builder` cannot read are left out. If the search fails,
 * the page is empty and `hasFailed` is set. `next` is the number of the next page.
 */
export async function searchPage<T>(
  index: SearchIndexName,
  parameters: SearchParameters,
  builder: (hit: Hit) => T,
): Promise<Page<T, number> & { total: number }> {
  try {
    const { hits, nbHits, nbPages, page, ...resultInfo } = await search(index, parameters);
    const items = hits.flatMap((hit) => {
      try {
        return [builder(hit)];
      } catch (error) {
        logFailure(`${index}/${hit.id}`, error);
        return [];
      }
    });
    return { items, next: page + 1 < nbPages ? page + 1 : undefined, total: nbHits, ...resultInfo };
  } catch (error) {
    logFailure(index, error);
    return { items: [], total: 0, hasFailed: true };
  }
}
