import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent } from 'react';
import { network } from '#platform/network.ts';
import { tr } from '../../localization/tr.ts';
import { UnfilledButton } from './UnfilledButton.tsx';

/** Retry button next to an error message. Retries automatically once the services respond again. */
export const TryAgain = observer(function TryAgain({ tryAgain }: { tryAgain: () => unknown }) {
  useOnReturn(tryAgain);
  return <UnfilledButton onClick={tryAgain}>{tr('reload')}</UnfilledButton>;
});

/** Calls `tryAgain` once the services respond again. For error messages that are themselves the retry button. */
export function useOnReturn(tryAgain: () => unknown): void {
  const retry = useEffectEvent(tryAgain);
  useEffect(() => network.onReturn(() => void retry()), []);
}
