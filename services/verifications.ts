// Account verification. The same person can be verified as an ordinary user and, separately, as a service provider.

import type { StoredMap } from '#wire/values.ts';
import { queryWithOwnWrites } from './queryWithOwnWrites.ts';
import type { Transaction } from './Services.ts';

export const isOfProvider = ({ user_type }: StoredMap) => user_type === 'provider';

/**
 * Updates the fields of the user's document that say whether a request for verification is pending. Ignores unpaid
 * requests.
 */
export async function updatePendingFlags(documents: Transaction, { uid = null }: StoredMap): Promise<void> {
  const requests = await queryWithOwnWrites(documents, {
    collection: 'verification',
    where: [{ key: 'uid', is: 'equal', value: uid }],
  });
  const pending = requests.filter(({ data }) => data.is_paid === true && data.is_approved !== true);
  const verification_provider_in_progress = pending.some(({ data }) => isOfProvider(data));
  const verification_in_progress = pending.some(({ data }) => !isOfProvider(data));
  const data = { verification_in_progress, verification_provider_in_progress };
  await documents.write({ kind: 'update', path: `users/${uid}`, data });
}
