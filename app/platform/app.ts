import { version } from '../../package.json';
import { readUrl } from './address.ts';
import { browserHistory } from './history.ts';

export const appVersion = version;

/**
 * Reloads the page to start the newest build of the app, if `confirmReload` agrees. Does nothing while offline, so that
 * the user can continue with the current build.
 */
export async function reloadApp(confirmReload: () => Promise<boolean | undefined> = async () => true): Promise<void> {
  const response = await fetch('/', { method: 'HEAD', cache: 'no-store' }).catch(() => undefined);
  if (response?.ok && (await confirmReload())) browserHistory.reload();
}

export function isOwnAddress(address: string): boolean {
  return readUrl(address)?.origin === location.origin;
}

/** Loads a file into the browser's cache before it is needed. */
export async function prefetch(url: string): Promise<void> {
  await (await fetch(url)).blob();
}

/** Caches the app, so that it also starts without a network from now on. */
export async function enableOfflineUse(): Promise<void> {
  const worker = navigator.serviceWorker;
  // Files of the development build change while its pages are open, so they must not be cached.
  if (!import.meta.env.PROD || !worker) return;
  await worker.register('/service-worker.js');
  const { active } = await worker.ready;
  const loadedUrls = performance.getEntriesByType('resource').map(({ name }) => name);
  // The page comes last, so that it is cached only after everything it needs.
  active?.postMessage({ keep: [...loadedUrls.filter((name) => name.startsWith(`${location.origin}/assets/`)), '/'] });
}
