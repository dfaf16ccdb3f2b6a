import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect } from 'react';
import emptyList from '../../theme/art/states/empty-list.svg';
import { LoadingIndicator } from '../LoadingIndicator.tsx';
import { EmptyListText } from './EmptyListText.tsx';
import type { ListLook } from './ListLook.ts';
import { LoadFailed } from './LoadFailed.tsx';
import { NextPage } from './NextPage.tsx';
import type { PagedList } from './PagedList.ts';

interface Props<T, Next> extends ListLook {
  list: PagedList<T, Next>;
  /** The items to show, if not all of them. */
  items?: readonly T[];
  /** Renders one item. The element needs a `key`. */
  children: (item: T) => ReactNode;
  /** Shown while another page is loading. */
  loadingMore?: ReactNode;
}

/**
 * Loads and shows a long list, including its loading, empty and error states:
 *
 * `<PagedListView list={…} empty={…}>{(ad) => …}</PagedListView>`
 */
export const PagedListView = observer(function PagedListView<T, Next>({
  list,
  items = list.items,
  children,
  empty,
  picture = emptyList,
  loading = <LoadingIndicator />,
  loadingMore,
  className,
}: Props<T, Next>) {
  useEffect(() => {
    if (list.pagesRead === 0) void list.readMore();
  }, [list]);

  if (list.pagesRead === 0) return list.hasFailed ? <LoadFailed tryAgain={list.readMore} /> : loading;
  if (items.length === 0 && !list.hasMore) return <EmptyListText picture={picture}>{empty}</EmptyListText>;
  const content = (
    <>
      {items.map((item) => children(item))}
      <NextPage list={list} loading={loadingMore} />
    </>
  );
  return className ? <div className={className}>{content}</div> : content;
});
