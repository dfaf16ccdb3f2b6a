import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { tr } from '../../localization/tr.ts';
import { ClearableList } from './ClearableList.ts';
import { ClearButton } from './ClearButton.tsx';
import { PagedListView } from './PagedListView.tsx';

export const WithItsList = observer(() => {
  const [list] = useState(
    () =>
      new ClearableList(
        async () => [1, 2, 3],
        async () => {},
      ),
  );
  return (
    <>
      <ClearButton list={list} title={tr('want_delete_notifications')} desc={tr('want_delete_notifications_msg')} />
      <PagedListView list={list.pagedList} emptyText={tr('no_notification')}>
        {(number) => <p key={number}>{number}</p>}
      </PagedListView>
    </>
  );
});
