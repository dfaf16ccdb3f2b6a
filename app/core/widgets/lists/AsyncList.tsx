import { observer } from 'mobx-react-lite';
import type { ReactElement } from 'react';
import emptyList from '../../theme/art/states/empty-list.svg';
import type { AsyncData } from '../AsyncData.ts';
import { AsyncView } from '../AsyncView.tsx';
import type { LiveData } from '../LiveData.ts';
import { EmptyListText } from './EmptyListText.tsx';
import type { ListProps } from './ListProps.ts';
import { type LoadableList, NextPageLoader } from './NextPageLoader.tsx';

interface Props<Data, T> extends ListProps {
  data: AsyncData<Data> | LiveData<Data>;
  /** The items to show. Default: all loaded items. */
  items?: readonly T[];
  /** Loads further items when the user reaches the end of the list. */
  nextPages?: LoadableList | undefined;
  /** Renders one item. The element needs a `key`. */
  children: (item: T, index: number) => ReactElement;
}

type ItemOf<Data> = Data extends readonly (infer T)[] ? T : never;

/**
 * Shows a loaded list, or its loading, empty or error state. With `nextPages`, further items are loaded when the user
 * reaches the end.
 *
 * `<AsyncList data={…} emptyText={tr('…')}>{(client) => …}</AsyncList>`
 */
export const AsyncList = observer(function AsyncList<Data, T = ItemOf<Data>>({
  data,
  items,
  nextPages,
  children,
  emptyText,
  picture = emptyList,
  loading,
  className,
}: Props<Data, T>) {
  return (
    <AsyncView data={data} loading={loading}>
      {(loaded) => {
        const rows = (items ?? (loaded as readonly T[])).map(children);
        if (rows.length === 0 && !nextPages?.hasMore)
          return <EmptyListText picture={picture}>{emptyText}</EmptyListText>;
        return (
          <>
            <ul className={className}>
              {rows.map((row) => (
                <li key={row.key}>{row}</li>
              ))}
            </ul>
            {nextPages && <NextPageLoader list={nextPages} />}
          </>
        );
      }}
    </AsyncView>
  );
});
