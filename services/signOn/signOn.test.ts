import { expect, test } from 'vitest';
import { servicesForTests, uniqueId } from '#testing/services.ts';

const { address, documents } = await servicesForTests();

async function begin(): Promise<{ url: string; signature: string }> {
  return (await fetch(`${address}/get_elm_site`)).json();
}

/** Signs on as this person. Returns the identity that the app finds afterwards. */
async function signOnAs(person: string) {
  const { url, signature } = await begin();
  await fetch(url, { method: 'POST', body: new URLSearchParams({ person }) });
  const where = [{ key: 'signature', is: 'equal' as const, value: signature }];
  return (await documents.query({ collection: 'elm', where }))[0]?.data;
}

test('each new citizen is a different person, and a new resident has no father’s name', async () => {
  const [citizen, other, resident] = [
    await signOnAs('new-citizen'),
    await signOnAs('new-citizen'),
    await signOnAs('new-resident'),
  ];
  expect(citizen?.userid).not.toBe(other?.userid);
  expect(citizen).toMatchObject({ arabicFatherName: expect.stringContaining(' '), nationality: 'Saudi Arabia' });
  expect(resident).toMatchObject({ arabicFatherName: null, nationality: expect.not.stringContaining('Saudi') });
});

test('people who have signed on before can be chosen again and are shown with their account, and unknown people are refused', async () => {
  const first = await signOnAs('new-resident');
  const uid = uniqueId();
  const user = { uid, nafazUserId: first?.userid ?? null, is_blocked: true };
  await documents.write({ kind: 'replace', path: `users/${uid}`, data: user });
  const page = await (await fetch((await begin()).url, { headers: { 'accept-language': 'en' } })).text();
  expect(page).toMatch(new RegExp(`${first?.userid}</bdi>[^/]*suspended`));

  const again = await signOnAs(`${first?.userid}`);
  expect(again).toMatchObject({ userid: first?.userid, arabicName: first?.arabicName });
  expect(again?.jti).not.toBe(first?.jti);
  expect(await signOnAs('1999999999')).toBeUndefined();
});
