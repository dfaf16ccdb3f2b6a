import { expect, test } from 'vitest';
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
