// Whether the services can be reached. If the browser reports that there is no network, they may still answer, since
// they can run on this machine.

import { serviceAddress } from './address.ts';

const patience = 5_000;
/** In milliseconds. Not every browser reports that the network is back, so the app keeps checking. */
const askAgainAfter = 3_000;
const longestPause = 60_000;

/** Listeners waiting for the services to answer again. */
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
  /** Whether the services answer now, whatever the browser reports. */
  servicesAnswer,

  /** To be called when a request could not reach the services. */
  noteLoss(): void {
    if (isLost) return;
    isLost = true;
    // If requests fail again soon after the services have answered, the network is not the cause. Check less often.
    const isAgain = performance.now() - returnedAt < 2 * askAgainAfter;
    pause = isAgain ? Math.min(2 * pause, longestPause) : askAgainAfter;
  },

  /** After a failed request, calls `tell` once the services answer again. Returns a function that cancels this. */
  onReturn(tell: () => void): () => void {
    if (!isLost) return () => {};
    waiting.add(tell);
    if (!isLooking) void lookForReturn();
    return () => waiting.delete(tell);
  },

  /** Whether the browser reports that there is no network. Does not send a request. */
  get isSurelyGone(): boolean {
    return globalThis.navigator?.onLine === false;
  },

  async isConnected(): Promise<boolean> {
    return navigator.onLine || servicesAnswer();
  },

  /** Reports the current state and every change. */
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
