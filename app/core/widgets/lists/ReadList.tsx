import { observer } from 'mobx-react-lite';
import type { ReactElement } from 'react';
import emptyList from '../../theme/art/states/empty-list.svg';
import type { LiveReading } from '../LiveReading.ts';
import type { Reading } from '../Reading.ts';
import { WhenRead } from '../WhenRead.tsx';
import { EmptyListText } from './EmptyListText.tsx';
import type { ListLook } from './ListLook.ts';

interface Props<Read, T> extends ListLook {
  reading: Reading<Read> | LiveReading<Read>;
  /** What of it shows, unless all does. */
  items?: readonly T[];
  /** Draws one item; it needs a key. */
  children: (item: T, place: number) => ReactElement;
}

type ItemOf<Read> = Read extends readonly (infer T)[] ? T : never;

/** A short list that is read at once: `<ReadList reading={…} empty={tr('…')}>{(client) => …}</ReadList>` */
export const ReadList = observer(function ReadList<Read, T = ItemOf<Read>>({
  reading,
  items,
  children,
  empty,
  picture = emptyList,
  loading,
  className,
}: Props<Read, T>) {
  return (
    <WhenRead reading={reading} loading={loading}>
      {(all) => {
        const rows = (items ?? (all as readonly T[])).map(children);
        if (rows.length === 0) return <EmptyListText picture={picture}>{empty}</EmptyListText>;
        return (
          <ul className={className}>
            {rows.map((row) => (
              <li key={row.key}>{row}</li>
            ))}
          </ul>
        );
      }}
    </WhenRead>
  );
});
