import { beforeAll, expect, test } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import { newPerson, servicesForTests, signInAs } from '#testing/services.ts';
import { ApiFunctions } from './ApiFunctions.ts';
import { uploadAllTo, uploadInTurn, uploadMicroseconds, uploadVideoTo } from './uploads.ts';

const person = newPerson('uploader');
beforeAll(() => signInAs(person));

const file = (content: string) => new File([content], 'picked.bin');
const contentAt = async (address: string) => (await fetch(serviceAddress(address))).text();

test.each<[name: string, upload: typeof uploadAllTo]>([
  ['pictures', uploadAllTo],
  ['videos', (folder, files) => uploadInTurn(folder, files, uploadVideoTo)],
])('%s picked together are all kept, and their addresses come in the order of the files', async (name, upload) => {
  const contents = ['first', 'second', 'third'];
  const addresses = await upload(`users/${person}/${name}`, contents.map(file));
  expect(await Promise.all(addresses.map(contentAt))).toEqual(contents);
});

test('one failed upload is a failure of all', async () => {
  const tooLarge = { size: 1e12 } as File;
  await expect(uploadAllTo(`users/${person}`, [file('fits'), tooLarge])).rejects.toMatchObject({ code: 'too-large' });
});

test('files of chats are named by microseconds, each by its own', () => {
  const names = [uploadMicroseconds(), uploadMicroseconds()] as const;
  expect(names[1]).toBeGreaterThan(names[0]);
  expect(Math.abs(names[0] / 1000 - Date.now())).toBeLessThan(60_000);
});

test('a notification that one sends to oneself arrives word for word, and one to somebody else is refused', async () => {
  const { documents } = await servicesForTests();
  const notice = { title: 'Deleted: 50 % & more = less', action: '/campaign_details_screen?id=abc' };
  await ApiFunctions.instance.sendingNotification({ userId: person, clientId: person, ...notice });
  const other = newPerson('other');
  const toOther = ApiFunctions.instance.sendingNotification({ userId: other, clientId: person, ...notice });
  await expect(toOther).rejects.toMatchObject({ code: 'refused' });

  const notificationsOf = (uid: string) => documents.query({ collection: `users/${uid}/user_notifications` });
  expect((await notificationsOf(person)).map(({ data }) => data)).toEqual([
    expect.objectContaining({ ...notice, body: '', seen: false }),
  ]);
  expect(await notificationsOf(other)).toEqual([]);
});
