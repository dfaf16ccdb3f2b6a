// The hosted search service.

import { ServiceError } from '#wire/documents.ts';
import type { SearchAnswer, SearchIndexName, SearchParameters } from '#wire/search.ts';
import { serviceAddress } from './address.ts';

export async function search(index: SearchIndexName, parameters: SearchParameters): Promise<SearchAnswer> {
  const request = { method: 'POST', body: JSON.stringify(parameters) };
  const answer = await fetch(serviceAddress(`/services/search/${index}`), request).catch(() => {
    throw new ServiceError('offline', 'The search service cannot be reached.');
  });
  if (answer.ok) return answer.json();
  const { code, message } = await answer.json().catch(() => ({}));
  throw new ServiceError(code ?? 'failed', message ?? `The search service answered ${answer.status}.`);
}
