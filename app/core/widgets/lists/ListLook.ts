import type { ReactNode } from 'react';

/** What lists are told beside their items. */
export interface ListLook {
  /** What it says when there are none, and the drawing above. */
  empty: ReactNode;
  picture?: string | null;
  /** What shows until they are read, unless it is the plain spinner. */
  loading?: ReactNode;
  /** Without one, its items stand below each other as the cards of a page do. */
  className?: string | undefined;
}
