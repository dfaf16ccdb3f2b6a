import { useEffect, useEffectEvent } from 'react';
import { browserHistory } from '#platform/history.ts';

/** The browser's own question to whoever closes the page or loads it anew. iPhones have none. */
export function useAskBeforeUnload(losesSomething: () => boolean): void {
  const loses = useEffectEvent(losesSomething);
  useEffect(() => browserHistory.askBeforeUnload(() => loses()), []);
}
