import { expect, test } from 'vitest';
import { newPerson, servicesForTests, signInAs } from '#testing/services.ts';
import { findOwed } from './sentRequest.ts';

test('ignores the unpaid fee of a verification as a provider', async () => {
  const { documents } = await servicesForTests();
  const uid = newPerson('provider');
  await signInAs(uid, { uid });
  const request = { uid, price: 50, user_type: 'provider' };
  await documents.write({ kind: 'replace', path: `verification/${uid}provider`, data: request });
  await documents.settled();
  expect(await findOwed()).toBeUndefined();
  await documents.write({ kind: 'replace', path: `verification/${uid}`, data: { ...request, user_type: 'user' } });
  await documents.settled();
  expect(await findOwed()).toMatchObject({ itemReference: `verification/${uid}` });
});
