import type { ReactNode } from 'react';

/** Props for the appearance of a list, shared by all list components. */
export interface ListProps {
  /** Text and picture (a URL) shown if the list is empty. */
  emptyText: ReactNode;
  picture?: string | null;
  /** Shown while the items are loading. Default: a spinner. */
  loading?: ReactNode;
  /** CSS class that lays out the items. Default: one column. */
  className?: string | undefined;
}
