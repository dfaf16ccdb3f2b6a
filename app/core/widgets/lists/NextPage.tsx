import { observer } from 'mobx-react-lite';
import { useEffect, useRef } from 'react';
import { tr } from '../../localization/tr.ts';
import { UnfilledButton } from '../buttons/UnfilledButton.tsx';
import { Spinner } from '../Spinner.tsx';
import styles from './NextPage.module.css';
import type { PagedList } from './PagedList.ts';
import { watchNearness } from './watchNearness.ts';

type AnyList = Pick<PagedList<unknown>, 'hasMore' | 'hasFailed' | 'pagesRead' | 'readMore'>;

/** The lower end of a long list. The next page is read when it comes near the screen; after a failure, by a tap. */
export const NextPage = observer(function NextPage({ list }: { list: AnyList }) {
  return list.hasMore && <End key={list.pagesRead} list={list} />;
});

const End = observer(function End({ list }: { list: AnyList }) {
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
      {list.hasFailed ? <UnfilledButton onClick={list.readMore}>{tr('reload')}</UnfilledButton> : <Spinner />}
    </div>
  );
});
