import { expect, test } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Seed } from './Seed.ts';
import { seed } from './seeds.ts';

test('a restart keeps what users have changed and deleted', async () => {
  const services = await servicesForTests();
  const { documents } = services;
  const [changed, deleted, added] = [uniqueId('changed'), uniqueId('deleted'), uniqueId('added')];
  const some: Seed = {
    name: uniqueId('seed'),
    async documents({ picture, daysAgo }) {
      const image = await picture('people/man-01.svg');
      const person: StoredMap = { full_name: 'before', user_image: image, last_seen: daysAgo(1) };
      return { [`users/${changed}`]: person, [`users/${deleted}`]: person };
    },
  };
  await seed(services, [some]);
  const before = await documents.read(`users/${changed}`);
  const picture = await fetch(serviceAddress(before?.user_image as string));
  expect(picture.headers.get('content-type')).toBe('image/svg+xml');

  await documents.write(
    { kind: 'update', path: `users/${changed}`, data: { full_name: 'after' } },
    { kind: 'delete', path: `users/${deleted}` },
  );
  const later: Seed = {
    name: uniqueId('seed'),
    documents: async () => ({ [`users/${added}`]: { full_name: 'new' } }),
  };
  await seed(services, [some, later]);
  expect(await documents.read(`users/${changed}`)).toEqual({ ...before, full_name: 'after' });
  expect(await documents.read(`users/${deleted}`)).toBeUndefined();
  expect(await documents.read(`users/${added}`)).toEqual({ full_name: 'new' });
});

test('a seeded notification is counted but not pushed', async () => {
  const services = await servicesForTests();
  const [uid, phone] = [uniqueId(), uniqueId('phone')];
  const person = `users/${uid}`;
  await services.documents.write({ kind: 'replace', path: person, data: { uid, user_pn_token: [phone] } });
  const notice = { title: 'Welcome', seen: false };
  await seed(services, [
    { name: uniqueId('seed'), documents: async () => ({ [`${person}/user_notifications/one`]: notice }) },
  ]);
  expect(await services.documents.read(person)).toMatchObject({ user_notifications_count: 1 });
  expect(await services.sql.query('SELECT message FROM pushes WHERE device = $1', [phone])).toEqual([]);
});
