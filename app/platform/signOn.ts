// Requests the URL of the national sign-on page, where people prove their identity.

import { ServiceError } from '#wire/documents.ts';
import { fetchJson } from './http.ts';
import { remoteConfig } from './remoteConfig.ts';
import { pageAddress } from './windows.ts';

type SignOnSite = {
  /** Address of the sign-on page. */
  url: string;
  /** Identifies this sign-on. Afterwards, the app uses it to look up the person's identity. */
  signature: string;
};

export async function askForSignOnSite(): Promise<SignOnSite> {
  await remoteConfig.fetch({ olderThanSeconds: Number.POSITIVE_INFINITY });
  const response = await fetchJson(`${remoteConfig.text('dashboard_url')}/get_elm_site`, { method: 'GET' });
  const { url, signature } = Object(response);
  if (typeof url !== 'string' || !pageAddress(url) || typeof signature !== 'string' || !signature)
    throw new ServiceError('failed', 'The dashboard returned no valid sign-on page.');
  return { url, signature };
}
