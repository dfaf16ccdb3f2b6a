import { ServiceError } from '#wire/documents.ts';
import type { Stored } from '#wire/values.ts';

/** One page of a long list or of search results. */
export type Page<T, Next = Stored[]> = {
  items: T[];
  /**
   * Cursor for the next page. Absent on the last page. A page can be empty although others follow, because unreadable
   * documents are left out.
   */
  next?: Next | undefined;
  /** Number of search results on all pages. */
  total?: number;
  /** True if no result contains all words of the search text. The items then contain only some of the words. */
  missesWords?: boolean | undefined;
  /** Whether the selected filters were ignored because no result nearby matches them. */
  missesFilter?: boolean | undefined;
  /** Whether even the nearest results are far from the searched place. */
  isFar?: boolean | undefined;
  /** Keys of the selected filters that were applied. Filters that contradict the search text are ignored. */
  chosen?: string[] | undefined;
  /** Whether the request failed. If so, an empty page does not mean that there are no items. */
  hasFailed?: boolean;
};

/** Returns the items of a list that has only one page. Throws if the request failed, so that the user can retry. */
export function itemsOf<T>({ items, hasFailed }: Page<T, unknown>): T[] {
  if (hasFailed) throw new ServiceError('offline', 'The list could not be loaded.');
  return items;
}
