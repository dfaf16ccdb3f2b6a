/*
 * Checks reading and writing a single document, and paging through a collection, on the shared
 * store. Both tests set up the services first, then sign in as a new person and use only paths
 * under that person, so their data stays apart.
 */
import { expect, test } from 'vitest';
import type { Stored } from '#wire/values.ts';
import { newPerson, servicesForTests, signInAs } from '../../testing/services.ts';
import { FirestoreService } from './FirestoreService.ts';
import { firstOf } from './live.ts';

const store = FirestoreService.instance;

test('reads what it wrote', async () => {
  await servicesForTests();
  const uid = newPerson();
  await signInAs(uid);
  await store.set({ path: `users/${uid}`, data: { full_name: 'Sara' } });
  expect(await store.getDocumentSnapshot({ path: `users/${uid}`, builder: (map, id) => ({ map, id }) })).toEqual({
    id: uid,
    map: { full_name: 'Sara' },
  });
  expect(await firstOf(store.getDocumentStream({ path: `users/${uid}`, builder: (map) => map?.full_name }))).toBe(
    'Sara',
  );
});

test('a long list comes page by page, past entries that cannot be shown, and ends with its last one', async () => {
  const { documents } = await servicesForTests();
  const uid = newPerson();
  await signInAs(uid);
  const path = `users/${uid}/clients`;
  // Some stand at the same place of the order.
  const data = [1, 2, 2, 2, 3, 4].map((place, n) => ({ place, name: `${n}` }));
  for (const client of data) await documents.write({ kind: 'replace', path: `${path}/${client.name}`, data: client });

  const pages: string[][] = [];
  let next: Stored[] | undefined;
  do {
    const page = await store.getCollectionPage({
      path,
      // Dropping '2' leaves two items of the three read. The next page must still start at '3',
      // which has the same place as '1' and '2', so neither the kept items nor the place alone
      // tell where to go on.
      builder: (map) => (map?.name === '2' ? undefined : `${map?.name}`),
      queryBuilder: (query) => query.orderBy('place'),
      limit: 3,
      next,
    });
    pages.push(page.items);
    // Six entries fill two reads of three exactly, so `next` must be absent after the second;
    // otherwise an empty third page would be added.
    next = page.next;
  } while (next);
  expect(pages).toEqual([
    ['0', '1'],
    ['3', '4', '5'],
  ]);
});
