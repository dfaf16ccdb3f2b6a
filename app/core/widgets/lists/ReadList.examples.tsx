import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { Reading } from '../Reading.ts';
import { useStateObject } from '../useStateObject.ts';
import { EmptyListLoader } from './EmptyListLoader.tsx';
import { ReadList } from './ReadList.tsx';

const listOf = (read: () => Promise<number[]>) =>
  observer(() => {
    const reading = useStateObject(() => new Reading(read));
    return (
      <ReadList reading={reading} empty={tr('no_client_found')} loading={<EmptyListLoader />}>
        {(number) => <p key={number}>{number}</p>}
      </ReadList>
    );
  });

export const Rows = listOf(async () => [1, 2, 3]);
export const Empty = listOf(async () => []);
export const Loading = listOf(() => new Promise(() => {}));
