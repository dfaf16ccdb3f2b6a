import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect } from 'react';
import emptyList from '../../theme/art/states/empty-list.svg';
import { LoadingIndicator } from '../LoadingIndicator.tsx';
import { EmptyListText } from './EmptyListText.tsx';
import type { ListProps } from './ListProps.ts';
import { LoadErrorView } from './LoadErrorView.tsx';
import { NextPageLoader } from './NextPageLoader.tsx';
import type { PagedList } from './PagedList.ts';

interface Props<T, Next> extends ListProps {
  list: PagedList<T, Next>;
  /** The items to show. Default: all items of `list`. */
  items?: readonly T[];
  /** Renders one item. The element needs a `key`. */
  children: (item: T) => ReactNode;
  /** Shown while another page is loading. */
  loadingMore?: ReactNode;
}

/**
 * Loads and shows a long list, including its loading, empty and error states:
 *
 * `<PagedListView list={…} emptyText={…}>{(ad) => …}</PagedListView>`
 */
export const PagedListView = observer(function PagedListView<T, Next>({
  list,
  items = list.items,
  children,
  emptyText,
  picture = emptyList,
  loading = <LoadingIndicator />,
  loadingMore,
  className,
}: Props<T, Next>) {
  useEffect(() => {
    if (list.loadedPageCount === 0) void list.loadMore();
  }, [list]);

  if (list.loadedPageCount === 0) return list.hasFailed ? <LoadErrorView onRetry={list.loadMore} /> : loading;
  if (items.length === 0 && !list.hasMore) return <EmptyListText picture={picture}>{emptyText}</EmptyListText>;
  const content = (
    <>
      {items.map((item) => children(item))}
      <NextPageLoader list={list} loading={loadingMore} />
    </>
  );
  return className ? <div className={className}>{content}</div> : content;
});
