import { useEffect, useEffectEvent } from 'react';
import { network } from '#platform/network.ts';

/** For what says that it could not be loaded: once the services answer again, it tries again by itself. */
export function useOnReturn(tryAgain: () => unknown): void {
  const latest = useEffectEvent(tryAgain);
  useEffect(() => network.onReturn(() => void latest()), []);
}
