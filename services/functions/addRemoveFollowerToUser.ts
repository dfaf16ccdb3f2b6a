import { ArrayRemoval, ArrayUnion, ServiceError } from '#wire/documents.ts';
import { callable } from './Callable.ts';

/**
 * Follows or unfollows a user, and stores this for both users. Returns whether the caller now follows the other user.
 */
export const addRemoveFollowerToUser = callable({
  name: 'addRemoveFollowerToUser',
  region: 'europe-west3',
  requiresSignIn: true,
  parameters: { followed_id: 'id' },
  async run({ documents }, { uid, args: { followed_id: followed } }) {
    if (followed === uid) throw new ServiceError('invalid', 'You cannot follow yourself.');
    const path = `users/${followed}/followers/${uid}`;
    return documents.transaction(async ({ read, write }) => {
      if (!(await read(`users/${followed}`))) throw new ServiceError('missing', 'User not found.');
      const follows = (await read(path)) !== undefined;
      await write(follows ? { kind: 'delete', path } : { kind: 'replace', path, data: { uid } });
      const caller = `users/${uid}`;
      const following_advertisers = follows ? new ArrayRemoval([followed]) : new ArrayUnion([followed]);
      if (await read(caller)) await write({ kind: 'update', path: caller, data: { following_advertisers } });
      return !follows;
    });
  },
});
