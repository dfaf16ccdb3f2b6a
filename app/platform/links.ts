// Requests to the service that creates and resolves short links.

import type { NewLink } from '#wire/links.ts';
import { fetchJson } from './http.ts';
import { remoteConfig } from './remoteConfig.ts';

/** Returns the same short link for the same values. */
export async function makeShortLink(link: NewLink): Promise<string> {
  return (await fetchJson('/services/links', { body: link })) as string;
}

/** Returns the code at the end of a short link to this app. Returns undefined for any other address. */
export function codeOfShortLink(address: string): string | undefined {
  const prefix = `${remoteConfig.text('user_link_prefix')}/`;
  const code = address.startsWith(prefix) ? address.slice(prefix.length) : '';
  return /^[\w-]+$/.test(code) ? code : undefined;
}

/** Returns the text that the short link stands for, such as "?campaignId=…" for an advertisement. */
export async function readShortLink(code: string): Promise<string> {
  return (await fetchJson(`/services/links/${code}`, { method: 'GET' })) as string;
}
