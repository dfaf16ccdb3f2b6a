// The service that makes short links, and knows what stands behind them.

import type { NewLink } from '#wire/links.ts';
import { ask } from './http.ts';
import { remoteConfig } from './remoteConfig.ts';

/** The same link for the same values. */
export async function makeShortLink(link: NewLink): Promise<string> {
  return (await ask('/services/links', { body: link })) as string;
}

/** The name of a short link to this app; absent for any other address. */
export function codeOfShortLink(address: string): string | undefined {
  const prefix = `${remoteConfig.text('user_link_prefix')}/`;
  const code = address.startsWith(prefix) ? address.slice(prefix.length) : '';
  return /^[\w-]+$/.test(code) ? code : undefined;
}

/** What the link was made of. */
export async function readShortLink(code: string): Promise<string> {
  return (await ask(`/services/links/${code}`, { method: 'GET' })) as string;
}
