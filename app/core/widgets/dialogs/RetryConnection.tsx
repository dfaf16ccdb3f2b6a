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
  const [isChecking, setIsChecking] = useState(false);

  async function retry() {
    setIsChecking(true);
    if (await network.isConnected()) dialog.close();
    setIsChecking(false);
  }

  return (
    <ButtonFrame busy={isChecking} aria-label={tr('reload')} onClick={retry}>
      <Icon name="states/refresh" color="title" size={35} />
    </ButtonFrame>
  );
});
