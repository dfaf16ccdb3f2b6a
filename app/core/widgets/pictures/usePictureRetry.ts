import { useEffect, useEffectEvent, useRef } from 'react';
import { network } from '#platform/network.ts';

/**
 * Retries a failed picture as soon as the services respond again. Browsers do not tell why a picture failed, so the
 * first failure counts as a lost connection. If the retry fails too, the file itself is probably broken, so it is not
 * retried again unless other requests fail too.
 */
export function usePictureRetry(hasFailed: boolean, onRetry: () => void): void {
  const retry = useEffectEvent(onRetry);
  const hasFailedBefore = useRef(false);
  useEffect(() => {
    if (!hasFailed) return;
    if (!hasFailedBefore.current) network.reportUnreachable();
    hasFailedBefore.current = true;
    return network.onceReachable(() => retry());
  }, [hasFailed]);
}
