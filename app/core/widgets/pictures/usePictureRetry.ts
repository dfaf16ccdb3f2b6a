import { useEffect, useEffectEvent, useRef } from 'react';
import { network } from '#platform/network.ts';

/**
 * Loads a picture again after a failure, as soon as the services can be reached. Only the first failure is reported to
 * `network`, because a picture that fails again is probably broken.
 */
export function usePictureRetry(hasFailed: boolean, onRetry: () => void): void {
  const retry = useEffectEvent(onRetry);
  const hasFailedBefore = useRef(false);
  useEffect(() => {
    if (!hasFailed) return;
    if (!hasFailedBefore.current) network.reportUnreachable();
    hasFailedBefore.current = true;
    return network.onReachableAgain(() => retry());
  }, [hasFailed]);
}
