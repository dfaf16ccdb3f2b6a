// Where the national sign-on begins: the platform's dashboard, which can be on another host than the services.

import { ServiceError } from '#wire/documents.ts';
import { ask } from './http.ts';
import { remoteConfig } from './remoteConfig.ts';
import { pageAddress } from './windows.ts';

/** The page to sign on at, and the signature under which the services then store who it was. */
type SignOnSite = { url: string; signature: string };

export async function askForSignOnSite(): Promise<SignOnSite> {
  await remoteConfig.fetch({ olderThanSeconds: Number.POSITIVE_INFINITY });
  const answer = await ask(`${remoteConfig.text('dashboard_url')}/get_elm_site`, { method: 'GET' });
  const { url, signature } = Object(answer);
  if (typeof url !== 'string' || !pageAddress(url) || typeof signature !== 'string' || !signature)
    throw new ServiceError('failed', 'The dashboard named no page to sign on at.');
  return { url, signature };
}
