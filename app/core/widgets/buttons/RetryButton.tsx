import { observer } from 'mobx-react-lite';
import { useEffect, useEffectEvent } from 'react';
import { network } from '#platform/network.ts';
import { tr } from '../../localization/tr.ts';
import { UnfilledButton } from './UnfilledButton.tsx';

/** Retry button next to an error message. Retries automatically as soon as the services respond again. */
export const RetryButton = observer(function RetryButton({ onRetry }: { onRetry: () => unknown }) {
  useRetryWhenOnline(onRetry);
  return <UnfilledButton onClick={onRetry}>{tr('reload')}</UnfilledButton>;
});

/** Calls `onRetry` as soon as the services respond again. Not needed with a `RetryButton`, which does the same. */
export function useRetryWhenOnline(onRetry: () => unknown): void {
  const retry = useEffectEvent(onRetry);
  useEffect(() => network.onReachableAgain(() => void retry()), []);
}
