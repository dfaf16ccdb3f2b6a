import type { ReactNode } from 'react';

/** Props for the appearance of a list, shared by all list components. */
export interface ListProps {
  /** Text shown if there are no items, and the URL of the illustration above it. */
  emptyText: ReactNode;
  picture?: string | null;
  /** Shown while the items are loading. Default: a spinner. */
  loading?: ReactNode;
  /** CSS class that lays out the items. Default: one column. */
  className?: string | undefined;
}
