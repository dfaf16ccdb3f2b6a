import type { Live } from '#core/data/live.ts';
import { unlessUnreadable } from '#core/data/logFailure.ts';
import type { AppUser } from '#core/models/AppUser.ts';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';

/** Live list of a user's followers. Reads each follower only once, and leaves out those without an account. */
export function followersOf(uid: string): Live<AppUser[]> {
  return {
    listen(next, failed) {
      const known = new Map<string, Promise<AppUser | undefined>>();
      let latest = 0;

      function read(id: string): Promise<AppUser | undefined> {
        const person = known.get(id) ?? unlessUnreadable(`users/${id}`, UsersRepo.instance.getAppUser(id));
        known.set(id, person);
        return person;
      }

      async function tell(ids: (string | undefined)[]): Promise<void> {
        const turn = ++latest;
        try {
          const people = await Promise.all(ids.map((id) => (id ? read(id) : undefined)));
          if (turn === latest) next(people.filter((person) => person !== undefined));
        } catch (error) {
          if (turn === latest) failed?.(error as Error);
        }
      }

      const stop = UsersRepo.instance.getUserFollowers(uid).listen(tell, failed);
      return () => {
        latest += 1;
        stop();
      };
    },
  };
}
