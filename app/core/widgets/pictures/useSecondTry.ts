import { useEffect, useEffectEvent, useRef } from 'react';
import { network } from '#platform/network.ts';

/**
 * A picture that has failed is asked for again once the services answer. No browser tells why it failed: what fails then too
 * is no picture, and wakes nobody any more.
 */
export function useSecondTry(hasFailed: boolean, tryAgain: () => void): void {
  const latest = useEffectEvent(tryAgain);
  const hadItsTry = useRef(false);
  useEffect(() => {
    if (!hasFailed) return;
    if (!hadItsTry.current) network.noteLoss();
    hadItsTry.current = true;
    return network.onReturn(() => latest());
  }, [hasFailed]);
}
