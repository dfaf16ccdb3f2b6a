import { version } from '../../package.json';

/** Of this build. */
export const appVersion = version;

/** Loads the whole app anew, in its newest build. Without a network the present one stays, since it still works. */
export async function reloadApp(): Promise<void> {
  const answer = await fetch('/', { method: 'HEAD', cache: 'no-store' }).catch(() => undefined);
  if (answer?.ok) location.reload();
}

/** Whether an address leads to this app. */
export function isOwnAddress(address: string): boolean {
  return URL.canParse(address) && new URL(address).origin === location.origin;
}
