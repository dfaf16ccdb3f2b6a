import type { ReactNode } from 'react';

/** Props for the appearance of a list, shared by all list components. */
export interface ListProps {
  /** Text shown if there are no items, and the URL of the illustration above it. */
  emptyText: ReactNode;
  picture?: string | null;
  /** Shown while the items are loading. Default: a spinner. */
  loading?: ReactNode;
  /** Without a class, the items are laid out like the cards of a page, one below the other. */
  className?: string | undefined;
}
