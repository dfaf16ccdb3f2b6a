import { undefinedIfUnreadable } from '#core/data/logFailure.ts';
import type { Subscribable } from '#core/data/subscribable.ts';
import type { AppUser } from '#core/models/AppUser.ts';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';

/** Live list of a user's followers. Reads each account only once, and leaves out missing or unreadable accounts. */
export function followersOf(uid: string): Subscribable<AppUser[]> {
  return {
    subscribe(next, failed) {
      const accountsById = new Map<string, Promise<AppUser | undefined>>();
      let latestUpdate = 0;

      function readAccount(id: string): Promise<AppUser | undefined> {
        const person = accountsById.get(id) ?? undefinedIfUnreadable(`users/${id}`, UsersRepo.instance.getAppUser(id));
        accountsById.set(id, person);
        return person;
      }

      async function handleUpdate(ids: (string | undefined)[]): Promise<void> {
        const update = ++latestUpdate;
        try {
          const people = await Promise.all(ids.map((id) => (id ? readAccount(id) : undefined)));
          if (update === latestUpdate) next(people.filter((person) => person !== undefined));
        } catch (error) {
          if (update === latestUpdate) failed?.(error as Error);
        }
      }

      const stop = UsersRepo.instance.getUserFollowers(uid).subscribe(handleUpdate, failed);
      return () => {
        latestUpdate += 1;
        stop();
      };
    },
  };
}
