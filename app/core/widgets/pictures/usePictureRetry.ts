import { useEffect, useEffectEvent, useRef } from 'react';
import { network } from '#platform/network.ts';

/** Retries a failed picture once, and after that only if the phone is offline when it fails. */
export function usePictureRetry(hasFailed: boolean, onRetry: () => void): void {
  const retry = useEffectEvent(onRetry);
  const hasFailedBefore = useRef(false);
  useEffect(() => {
    if (!hasFailed) return;
    if (!hasFailedBefore.current || network.isOffline) network.reportUnreachable();
    hasFailedBefore.current = true;
    return network.onReachableAgain(() => retry());
  }, [hasFailed]);
}
