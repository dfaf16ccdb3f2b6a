// Whether there is a network. The browser says so; where it says no, the services may still answer, since they can run
// on this very machine.

import { serviceAddress } from './address.ts';

const patience = 5_000;
/** Not every browser tells that the network has come back. */
const askAgainAfter = 3_000;

async function servicesAnswer(): Promise<boolean> {
  const request = { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(patience) } as const;
  return fetch(serviceAddress('/services/config'), request).then(
    () => true,
    () => false,
  );
}

export const network = {
  /** What the browser says, at once. */
  get isSurelyGone(): boolean {
    return globalThis.navigator?.onLine === false;
  },

  async isConnected(): Promise<boolean> {
    return navigator.onLine || servicesAnswer();
  },

  /** Tells the present state and each change of it. */
  watch(tell: (isConnected: boolean) => void): void {
    let wasConnected: boolean | undefined;
    let timer: ReturnType<typeof setTimeout>;
    const look = async () => {
      clearTimeout(timer);
      const isConnected = await network.isConnected();
      clearTimeout(timer);
      if (!isConnected) timer = setTimeout(look, askAgainAfter);
      if (isConnected !== wasConnected) tell(isConnected);
      wasConnected = isConnected;
    };
    addEventListener('online', look);
    addEventListener('offline', look);
    void look();
  },
};
