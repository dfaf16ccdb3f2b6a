import { ServiceError } from '#wire/documents.ts';
import { callable } from './Callable.ts';

/** Answers whether the caller follows the person now. */
export const addRemoveFollowerToUser = callable({
  name: 'addRemoveFollowerToUser',
  region: 'europe-west3',
  signedIn: true,
  takes: { followed_id: 'id' },
  async run({ documents }, { uid, given: { followed_id: followed } }) {
    if (followed === uid) throw new ServiceError('invalid', 'Nobody follows themselves.');
    const path = `users/${followed}/followers/${uid}`;
    return documents.transaction(async ({ read, write }) => {
      if (!(await read(`users/${followed}`))) throw new ServiceError('missing', 'There is no such person.');
      const follows = (await read(path)) !== undefined;
      await write(follows ? { kind: 'delete', path } : { kind: 'replace', path, data: { uid } });
      return !follows;
    });
  },
});
