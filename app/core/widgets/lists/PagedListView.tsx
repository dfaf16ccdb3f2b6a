import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect } from 'react';
import { LoadingIndicator } from '../LoadingIndicator.tsx';
import { LoadFailed } from './LoadFailed.tsx';
import { NextPage } from './NextPage.tsx';
import type { PagedList } from './PagedList.ts';

interface Props<T, Next> {
  list: PagedList<T, Next>;
  /** Those of its items that show, unless all do. */
  items?: readonly T[];
  /** Draws one item; it needs a key. */
  children: (item: T) => ReactNode;
  /** What shows when there are none. */
  empty: ReactNode;
  /** What shows until the first page is read. */
  loading?: ReactNode;
  className?: string | undefined;
}

/** Reads a long list and shows it, whatever state it is in: `<PagedListView list={…} empty={…}>{(ad) => …}</PagedListView>` */
export const PagedListView = observer(function PagedListView<T, Next>({
  list,
  items = list.items,
  children,
  empty,
  loading = <LoadingIndicator />,
  className,
}: Props<T, Next>) {
  useEffect(() => {
    if (list.pagesRead === 0) void list.readMore();
  }, [list]);

  if (list.pagesRead === 0) return list.hasFailed ? <LoadFailed tryAgain={list.readMore} /> : loading;
  if (items.length === 0 && !list.hasMore) return empty;
  return (
    <div className={className}>
      {items.map((item) => children(item))}
      <NextPage list={list} />
    </div>
  );
});
