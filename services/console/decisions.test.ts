import { expect, test } from 'vitest';
import { decide } from '#testing/decide.ts';
import { newPerson, servicesForTests } from '#testing/services.ts';

test('a user can be blocked and unblocked once each, and is notified in their own language', async () => {
  const { documents, address } = await servicesForTests();
  const uid = newPerson();
  const path = `users/${uid}`;
  const data = { uid, full_name: `A ${uid}`, is_blocked: false, user_app_language: 'en' };
  await documents.write({ kind: 'replace', path, data });

  expect(await decide('people', path, 'block')).toBe(true);
  expect(await documents.read(path)).toMatchObject({ is_blocked: true });
  expect(await (await fetch(`${address}/console/people?view=2`)).text()).toContain(uid);
  expect(await decide('people', path, 'block')).toBe(false);
  expect(await decide('people', path, 'unblock')).toBe(true);
  expect(await documents.read(path)).toMatchObject({ is_blocked: false });

  const notices = await documents.query({ collection: `${path}/user_notifications`, order: [{ key: 'timestamp' }] });
  expect(notices.map(({ data }) => data.title)).toEqual([
    'Your account has been suspended',
    'Your account has been reactivated',
  ]);
});

test('a section can only decide about its own documents', async () => {
  const { documents } = await servicesForTests();
  const path = `campaigns/${newPerson('campaign')}`;
  await documents.write({ kind: 'replace', path, data: { price: 1 } });
  expect(await decide('people', path, 'block')).toBe(false);
  expect(await documents.read(path)).not.toHaveProperty('is_blocked');
});
