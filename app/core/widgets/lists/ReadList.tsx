import { observer } from 'mobx-react-lite';
import type { ReactElement } from 'react';
import emptyList from '../../theme/art/states/empty-list.svg';
import type { LiveReading } from '../LiveReading.ts';
import type { Reading } from '../Reading.ts';
import { WhenRead } from '../WhenRead.tsx';
import { EmptyListText } from './EmptyListText.tsx';
import type { ListLook } from './ListLook.ts';
import { type AnyList, NextPage } from './NextPage.tsx';

interface Props<Data, T> extends ListLook {
  reading: Reading<Data> | LiveReading<Data>;
  /** The items to show, if not all of them. */
  items?: readonly T[];
  /** Loads further items when the user reaches the end of the list. */
  more?: AnyList | undefined;
  /** Renders one item. The element needs a `key`. */
  children: (item: T, place: number) => ReactElement;
}

type ItemOf<Data> = Data extends readonly (infer T)[] ? T : never;

/**
 * Shows a list that is loaded in one piece, or the beginning of a longer list:
 *
 * `<ReadList reading={…} empty={tr('…')}>{(client) => …}</ReadList>`
 */
export const ReadList = observer(function ReadList<Data, T = ItemOf<Data>>({
  reading,
  items,
  more,
  children,
  empty,
  picture = emptyList,
  loading,
  className,
}: Props<Data, T>) {
  return (
    <WhenRead reading={reading} loading={loading}>
      {(loaded) => {
        const rows = (items ?? (loaded as readonly T[])).map(children);
        if (rows.length === 0 && !more?.hasMore) return <EmptyListText picture={picture}>{empty}</EmptyListText>;
        return (
          <>
            <ul className={className}>
              {rows.map((row) => (
                <li key={row.key}>{row}</li>
              ))}
            </ul>
            {more && <NextPage list={more} />}
          </>
        );
      }}
    </WhenRead>
  );
});
