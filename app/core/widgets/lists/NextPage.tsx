import { observer } from 'mobx-react-lite';
import { type ReactNode, useEffect, useRef } from 'react';
import { TryAgain } from '../buttons/TryAgain.tsx';
import { Spinner } from '../Spinner.tsx';
import styles from './NextPage.module.css';
import type { PagedList } from './PagedList.ts';
import { watchNearness } from './watchNearness.ts';

export type AnyList = Pick<PagedList<unknown>, 'hasMore' | 'hasFailed' | 'pagesRead' | 'readMore'>;

interface Props {
  list: AnyList;
  loading?: ReactNode;
}

/**
 * The end of a paged list. It loads the next page when it comes near the screen. After a failure, it shows a retry
 * button.
 */
export const NextPage = observer(function NextPage({ list, loading = <Spinner /> }: Props) {
  return list.hasMore && <ListEnd key={list.pagesRead} list={list} loading={loading} />;
});

const ListEnd = observer(function ListEnd({ list, loading }: Props) {
  const end = useRef<HTMLDivElement>(null);

  useEffect(
    () =>
      watchNearness(end.current as HTMLElement, (isNear) => {
        if (isNear && !list.hasFailed) void list.readMore();
      }),
    [list],
  );

  return (
    <div ref={end} className={styles.end}>
      {list.hasFailed ? <TryAgain tryAgain={list.readMore} /> : loading}
    </div>
  );
});
