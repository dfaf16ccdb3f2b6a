import { expect, test } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { findUnpaidVerificationFee } from './findUnpaidVerificationFee.ts';

test('ignores the unpaid fee of a verification as a provider', async () => {
  const { documents } = await servicesForTests();
  const uid = uniqueId('provider');
  await signInAs(uid, { uid });
  const request = { uid, price: 50, user_type: 'provider' };
  await documents.write({ kind: 'replace', path: `verification/${uid}provider`, data: request });
  await documents.settled();
  expect(await findUnpaidVerificationFee()).toBeUndefined();
  await documents.write({ kind: 'replace', path: `verification/${uid}`, data: { ...request, user_type: 'user' } });
  await documents.settled();
  expect(await findUnpaidVerificationFee()).toMatchObject({ itemReference: `verification/${uid}` });
});
