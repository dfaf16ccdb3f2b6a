import * as mobx from 'mobx';
import { afterAll, vi } from 'vitest';

let pageLoads = 0;

/**
 * Returns a function that simulates a page load: it returns a new instance of the module `persistFormInput`, which
 * shares only the tab's storage with the previous ones. Call this once in each test file.
 */
export function simulatePageLoads(): () => Promise<typeof import('#core/widgets/persistFormInput.ts')> {
  // Stop the simulated pages after the tests. Otherwise, they would overwrite stored data in later test files.
  const stops: (() => void)[] = [];
  vi.doMock('mobx', () => ({
    ...mobx,
    reaction(...args: Parameters<typeof mobx.reaction>) {
      const stop = mobx.reaction(...args);
      stops.push(stop);
      return stop;
    },
  }));
  afterAll(() => {
    for (const stop of stops) stop();
    vi.doUnmock('mobx');
  });
  return () => import(/* @vite-ignore */ `../core/widgets/persistFormInput.ts?page=${++pageLoads}`);
}
