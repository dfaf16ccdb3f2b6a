import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { network } from '#platform/network.ts';
import { tr } from '../../localization/tr.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { ButtonFrame } from '../buttons/ButtonFrame.tsx';
import { Icon } from '../icons/Icon.tsx';

/** Button that checks the network connection, and closes its dialog if the connection is back. */
export const RetryConnection = observer(function RetryConnection() {
  const dialog = useEntry();
  const [isAsking, setIsAsking] = useState(false);

  async function retry() {
    setIsAsking(true);
    if (await network.isConnected()) dialog.close();
    setIsAsking(false);
  }

  return (
    <ButtonFrame busy={isAsking} aria-label={tr('reload')} onClick={retry}>
      <Icon name="states/refresh" color="title" size={35} />
    </ButtonFrame>
  );
});
