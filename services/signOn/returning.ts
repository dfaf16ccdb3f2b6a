import type { StoredMap } from '#wire/values.ts';
import type { Documents } from '../Services.ts';
import { seededIdentities } from './identities.ts';

export type ReturningPerson = { identity: StoredMap; account: 'open' | 'blocked' | 'none' };

const maxPeople = 10;

/**
 * Lists the people who can sign on again, with the state of their accounts. People from the seed data come first, then
 * the latest sign-ons.
 */
export async function listReturningPeople(documents: Documents): Promise<ReturningPerson[]> {
  const signOns = await documents.query({ collection: 'elm', order: [{ key: 'iat', descending: true }], limit: 200 });
  const identities = new Map(seededIdentities.map((identity) => [identity.userid, identity]));
  for (const { data } of signOns)
    if (identities.size < maxPeople && !identities.has(data.userid)) identities.set(data.userid, data);

  const where = [{ key: 'nafazUserId', is: 'in' as const, value: [...identities.keys()] as string[] }];
  const users = (await documents.query({ collection: 'users', where })).map(({ data }) => data);
  const people = [...identities.values()].map((identity): ReturningPerson => {
    const user = users.find(({ nafazUserId }) => nafazUserId === identity.userid);
    return { identity, account: !user ? 'none' : user.is_blocked ? 'blocked' : 'open' };
  });
  // The two people from the seed data have an account only if that data was loaded. Otherwise, leave them out.
  return people.filter(({ identity, account }) => account !== 'none' || !seededIdentities.includes(identity));
}
