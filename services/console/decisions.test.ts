import { expect, test } from 'vitest';
import { newPerson, servicesForTests } from '../../app/testing/services.ts';

/** Answers whether it was done. */
async function decide(form: Record<string, string>): Promise<boolean> {
  const { address } = await servicesForTests();
  const answer = await fetch(`${address}/console/people`, {
    method: 'POST',
    headers: { origin: address },
    body: new URLSearchParams(form),
    redirect: 'manual',
  });
  return answer.headers.get('location')?.includes('done') === true;
}

test('a person is blocked and unblocked, once each, and hears of it in their own language', async () => {
  const { documents, address } = await servicesForTests();
  const uid = newPerson();
  const path = `users/${uid}`;
  const data = { uid, full_name: `A ${uid}`, is_blocked: false, user_app_language: 'en' };
  await documents.write({ kind: 'replace', path, data });

  expect(await decide({ path, choice: 'block' })).toBe(true);
  expect(await documents.read(path)).toMatchObject({ is_blocked: true });
  expect(await (await fetch(`${address}/console/people?view=2`)).text()).toContain(uid);
  expect(await decide({ path, choice: 'block' })).toBe(false);
  expect(await decide({ path, choice: 'unblock' })).toBe(true);
  expect(await documents.read(path)).toMatchObject({ is_blocked: false });

  const notices = await documents.query({ collection: `${path}/user_notifications`, order: [{ key: 'timestamp' }] });
  expect(notices.map(({ data }) => data.title)).toEqual([
    'Your account has been suspended',
    'Your account is open again',
  ]);
});

test('a list decides about its own documents alone', async () => {
  const { documents } = await servicesForTests();
  const path = `campaigns/${newPerson('campaign')}`;
  await documents.write({ kind: 'replace', path, data: { price: 1 } });
  expect(await decide({ path, choice: 'block' })).toBe(false);
  expect(await documents.read(path)).not.toHaveProperty('is_blocked');
});
