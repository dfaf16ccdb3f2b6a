import { useEffect, useEffectEvent, useRef } from 'react';
import { network } from '#platform/network.ts';

/**
 * Loads a picture again after a failure. Browsers do not tell whether the connection was lost or the file is broken. So
 * the first failure is reported as a lost connection, and the picture is loaded again when the services respond. If it
 * fails again, the file is probably broken, so further attempts are only made if other requests have failed too.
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
