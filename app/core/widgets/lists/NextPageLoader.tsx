import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useRef } from 'react';
import { RetryButton } from '../buttons/RetryButton.tsx';
import { Spinner } from '../Spinner.tsx';
import styles from './NextPageLoader.module.css';
import { observeNearViewport } from './observeNearViewport.ts';
import type { PagedList } from './PagedList.ts';

export type LoadableList = Pick<PagedList<unknown>, 'hasMore' | 'hasFailed' | 'loadedPageCount' | 'loadMore'>;

interface Props {
  list: LoadableList;
  loading?: ReactNode;
}

/** Loads the next page when the user scrolls near the end of the list. After a failure, it shows a retry button. */
export const NextPageLoader = observer(function NextPageLoader({ list, loading = <Spinner /> }: Props) {
  return list.hasMore && <ListEnd key={list.loadedPageCount} list={list} loading={loading} />;
});

const ListEnd = observer(function ListEnd({ list, loading }: Props) {
  const end = useRef<HTMLDivElement>(null);

  useEffect(
    () =>
      observeNearViewport(end.current as HTMLElement, (isNear) => {
        if (isNear && !list.hasFailed) void list.loadMore();
      }),
    [list],
  );

  return (
    <div ref={end} className={styles.end}>
      {list.hasFailed ? <RetryButton onRetry={list.loadMore} /> : loading}
    </div>
  );
});
