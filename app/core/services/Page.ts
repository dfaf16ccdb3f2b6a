import type { Stored } from '#wire/values.ts';

/** One piece of a long list or search. */
export type Page<T, Next = Stored[]> = {
  items: T[];
  /** What the following page is asked with; absent at the end. It goes by what was read, not by what was kept. */
  next?: Next | undefined;
  /** How much a search finds on all pages. */
  total?: number;
  /** Nobody has answered, so that there is nothing says nothing. */
  hasFailed?: boolean;
};
