import { useEffect, useEffectEvent, useRef } from 'react';
import { network } from '#platform/network.ts';

/**
 * Loads a failed picture again when the services respond. Browsers do not tell why a picture has failed, so the first
 * failure is reported as a lost connection. After a second failure, the file is probably broken, so it is only loaded
 * again if other requests fail too.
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
