// Starts the national sign-on, through which people prove their identity. The address of the server that starts it is a
// remote config value.

import { ServiceError } from '#wire/documents.ts';
import { fetchJson } from './http.ts';
import { remoteConfig } from './remoteConfig.ts';
import { pageAddress } from './windows.ts';

/** Address of the sign-on page, and the signature under which the services will store the person's identity. */
type SignOnSite = { url: string; signature: string };

export async function askForSignOnSite(): Promise<SignOnSite> {
  await remoteConfig.fetch({ olderThanSeconds: Number.POSITIVE_INFINITY });
  const response = await fetchJson(`${remoteConfig.text('dashboard_url')}/get_elm_site`, { method: 'GET' });
  const { url, signature } = Object(response);
  if (typeof url !== 'string' || !pageAddress(url) || typeof signature !== 'string' || !signature)
    throw new ServiceError('failed', 'The dashboard returned no valid sign-on page.');
  return { url, signature };
}
