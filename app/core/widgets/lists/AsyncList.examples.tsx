import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { AsyncData } from '../AsyncData.ts';
import { useStateObject } from '../useStateObject.ts';
import { AsyncList } from './AsyncList.tsx';
import { EmptyListLoader } from './EmptyListLoader.tsx';

const listOf = (read: () => Promise<number[]>) =>
  observer(() => {
    const data = useStateObject(() => new AsyncData(read));
    return (
      <AsyncList data={data} emptyText={tr('no_client_found')} loading={<EmptyListLoader />}>
        {(number) => <p key={number}>{number}</p>}
      </AsyncList>
    );
  });

export const Rows = listOf(async () => [1, 2, 3]);
export const Empty = listOf(async () => []);
export const Loading = listOf(() => new Promise(() => {}));
