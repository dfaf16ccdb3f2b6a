import { afterEach, expect, test, vi } from 'vitest';

afterEach(() => {
  vi.useRealTimers();
  vi.restoreAllMocks();
});

test('doubles the pause between checks only while requests keep failing soon after a successful check', async () => {
  // Load a second instance of the module, because other tests use the first one, with the real time.
  const { network }: typeof import('./network.ts') = await import(/* @vite-ignore */ `./network.ts?${Date.now()}`);
  vi.useFakeTimers({ toFake: ['setTimeout', 'performance'] });
  vi.spyOn(globalThis, 'fetch').mockImplementation(async () => new Response());
  /** Reports a failed request and returns after how many seconds the request can be repeated. */
  const secondsUntilRetry = async () => {
    const listener = vi.fn();
    const failedAt = performance.now();
    network.reportUnreachable();
    network.onReachableAgain(listener);
    while (!listener.mock.calls.length) await vi.advanceTimersByTimeAsync(1000);
    return (performance.now() - failedAt) / 1000;
  };
  expect([await secondsUntilRetry(), await secondsUntilRetry(), await secondsUntilRetry()]).toEqual([3, 6, 12]);

  // The user leaves the screen that was waiting, and the next request fails an hour later.
  network.reportUnreachable();
  network.onReachableAgain(() => {})();
  await vi.advanceTimersByTimeAsync(3_600_000);
  expect(await secondsUntilRetry()).toBe(3);
});
