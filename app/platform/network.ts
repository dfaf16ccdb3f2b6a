// Whether there is a network. The browser says so; where it says no, the services may still answer, since they can run
// on this very machine.

import { serviceAddress } from './address.ts';

const patience = 5_000;
/** Not every browser tells that the network has come back. */
const askAgainAfter = 3_000;
const longestPause = 60_000;

/** Those who did not get through. */
const waiting = new Set<() => void>();
let isLost = false;
let returnedAt = Number.NEGATIVE_INFINITY;
let pause = askAgainAfter;
let isLooking = false;

async function servicesAnswer(): Promise<boolean> {
  const request = { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(patience) } as const;
  return fetch(serviceAddress('/services/config'), request).then(
    () => true,
    () => false,
  );
}

async function lookForReturn(): Promise<void> {
  isLooking = true;
  do await new Promise((resume) => setTimeout(resume, pause));
  while (waiting.size > 0 && !(await servicesAnswer()));
  isLooking = false;
  if (waiting.size === 0) return;
  isLost = false;
  returnedAt = performance.now();
  const told = [...waiting];
  waiting.clear();
  for (const tell of told) tell();
}

export const network = {
  /** Now, whatever the browser says. */
  servicesAnswer,

  /** A request has not got through. */
  noteLoss(): void {
    if (isLost) return;
    isLost = true;
    // Where the services answer and it fails all the same, something else is at fault.
    const isAgain = performance.now() - returnedAt < 2 * askAgainAfter;
    pause = isAgain ? Math.min(2 * pause, longestPause) : askAgainAfter;
  },

  /** Tells once that the services answer again, if a request has not got through. Answers how to give up. */
  onReturn(tell: () => void): () => void {
    if (!isLost) return () => {};
    waiting.add(tell);
    if (!isLooking) void lookForReturn();
    return () => waiting.delete(tell);
  },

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
