import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent } from 'react';
import { network } from '#platform/network.ts';
import { tr } from '../../localization/tr.ts';
import { UnfilledButton } from './UnfilledButton.tsx';

/** Beside a message that something could not be loaded. Once the services answer again, it taps itself. */
export const TryAgain = observer(function TryAgain({ tryAgain }: { tryAgain: () => unknown }) {
  useOnReturn(tryAgain);
  return <UnfilledButton onClick={tryAgain}>{tr('reload')}</UnfilledButton>;
});

/** For a message that is a button by itself. */
export function useOnReturn(tryAgain: () => unknown): void {
  const latest = useEffectEvent(tryAgain);
  useEffect(() => network.onReturn(() => void latest()), []);
}
