import { useEffect, useEffectEvent, useRef } from 'react';
import { network } from '#platform/network.ts';

/**
 * Loads a picture again after a failure, as soon as the services can be reached. Browsers do not tell whether the
 * connection was lost or the file is broken. So only the first failure is reported as a lost connection: if the picture
 * fails again, the file is probably broken.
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
