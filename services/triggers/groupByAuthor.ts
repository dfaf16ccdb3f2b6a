import { type Stored, type StoredMap, Timestamp } from '#wire/values.ts';

/**
 * Groups ratings by their author, whose id is stored under `key`. Averages use only the newest ratings in each group,
 * so that nobody can outvote others by rating often.
 */
export function groupByAuthor(ratings: StoredMap[], key: string): [person: Stored, newestFirst: StoredMap[]][] {
  const byPerson = new Map<Stored, StoredMap[]>();
  for (const rating of ratings.toSorted((one, other) => timeOf(other) - timeOf(one))) {
    const person = rating[key] ?? null;
    byPerson.set(person, [...(byPerson.get(person) ?? []), rating]);
  }
  return [...byPerson];
}

const timeOf = ({ date_time: time }: StoredMap) => (time instanceof Timestamp ? time.toMillis() : 0);
