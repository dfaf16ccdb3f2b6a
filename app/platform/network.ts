// Checks whether the services can be reached. `navigator.onLine` is not enough, because services on the same
// machine can be reached without a network.

import { serviceAddress } from './address.ts';

const requestTimeoutMs = 5_000;
// The app polls the services, because some browsers do not report that the network is back.
const minRetryDelayMs = 3_000;
const maxRetryDelayMs = 60_000;

/** Listeners waiting for the services to answer again. */
const returnListeners = new Set<() => void>();
let isUnreachable = false;
let reachableSince = Number.NEGATIVE_INFINITY;
let retryDelayMs = minRetryDelayMs;
let isPolling = false;

async function canReachServices(): Promise<boolean> {
  const request = { method: 'HEAD', cache: 'no-store', signal: AbortSignal.timeout(requestTimeoutMs) } as const;
  return fetch(serviceAddress('/services/config'), request).then(
    () => true,
    () => false,
  );
}

async function pollUntilReachable(): Promise<void> {
  isPolling = true;
  // If requests fail soon after a successful check, frequent checks do not help, so double the pause between them.
  const failsAgain = performance.now() - reachableSince < 2 * minRetryDelayMs;
  retryDelayMs = failsAgain ? Math.min(2 * retryDelayMs, maxRetryDelayMs) : minRetryDelayMs;
  do await new Promise((resume) => setTimeout(resume, retryDelayMs));
  while (returnListeners.size > 0 && !(await canReachServices()));
  isPolling = false;
  if (returnListeners.size === 0) return;
  isUnreachable = false;
  reachableSince = performance.now();
  const listeners = [...returnListeners];
  returnListeners.clear();
  for (const listener of listeners) listener();
}

export const network = {
  /** Sends a request to check whether the services answer. */
  canReachServices,

  /** To be called when a request could not reach the services. */
  reportUnreachable(): void {
    isUnreachable = true;
  },

  /** Only works after `reportUnreachable`. Returns a function that removes the listener. */
  onReachableAgain(listener: () => void): () => void {
    if (!isUnreachable) return () => {};
    returnListeners.add(listener);
    if (!isPolling) void pollUntilReachable();
    return () => returnListeners.delete(listener);
  },

  /** Whether the browser reports that there is no network. Does not send a request. */
  get isOffline(): boolean {
    return globalThis.navigator?.onLine === false;
  },

  async isConnected(): Promise<boolean> {
    return navigator.onLine || canReachServices();
  },

  /** Reports the current state and every change. */
  watch(onChange: (isConnected: boolean) => void): void {
    let wasConnected: boolean | undefined;
    let timer: ReturnType<typeof setTimeout>;
    const check = async () => {
      clearTimeout(timer);
      const isConnected = await network.isConnected();
      clearTimeout(timer);
      if (!isConnected) timer = setTimeout(check, minRetryDelayMs);
      if (isConnected !== wasConnected) onChange(isConnected);
      wasConnected = isConnected;
    };
    addEventListener('online', check);
    addEventListener('offline', check);
    void check();
  },
};
