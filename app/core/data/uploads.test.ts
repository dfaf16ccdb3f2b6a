import { beforeAll, expect, test, vi } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { ApiFunctions } from './ApiFunctions.ts';
import { uploadAllTo, uploadMicroseconds, uploadSequentially, uploadVideoTo } from './uploads.ts';

const person = uniqueId('uploader');
beforeAll(() => signInAs(person));

const uploadVideosTo: typeof uploadAllTo = (folder, files, progress) =>
  uploadSequentially(folder, files, progress, uploadVideoTo);
const file = (content: string) => new File([content], 'picked.bin');
const contentAt = async (address: string) => (await fetch(serviceAddress(address))).text();

test.each<[name: string, upload: typeof uploadAllTo]>([
  ['pictures', uploadAllTo],
  ['videos', uploadVideosTo],
])('several %s are uploaded, and their URLs are returned in the order of the files', async (name, upload) => {
  const contents = ['first', 'second', 'third'];
  const addresses = await upload(`users/${person}/${name}`, contents.map(file));
  expect(await Promise.all(addresses.map(contentAt))).toEqual(contents);
});

test('uploading several files rejects when one of them fails', async () => {
  const tooLarge = { size: 1e12 } as File;
  await expect(uploadAllTo(`users/${person}`, [file('fits'), tooLarge])).rejects.toMatchObject({ code: 'too-large' });
});

test.each([
  ['pictures', uploadAllTo],
  ['videos', uploadVideosTo],
])(
  'a retry after a failure sends only the missing %s, and reports the progress of all of them',
  async (name, upload) => {
    const folder = `users/${person}/second-${name}`;
    const files = [file('first'), file('the second'), file('third')];
    const { fetch } = globalThis;
    const sent: string[] = [];
    let isCut = true;
    vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) => {
      if (!(init?.body instanceof Blob)) return fetch(address, init);
      const content = await init.body.text();
      if (isCut && content === 'third') throw new TypeError('cut off');
      sent.push(content);
      return fetch(address, init);
    });
    await expect(upload(folder, files)).rejects.toMatchObject({ code: 'offline' });
    isCut = false;
    const reportedFractions: number[] = [];
    const addresses = await upload(folder, files, (fraction) => reportedFractions.push(fraction));
    vi.restoreAllMocks();

    expect(sent.toSorted()).toEqual(['first', 'the second', 'third']);
    expect(await Promise.all(addresses.map(contentAt))).toEqual(['first', 'the second', 'third']);
    expect([...new Set(reportedFractions)]).toEqual([0.25, 0.75, 1]);
  },
);

test('uploadMicroseconds returns the current time and never the same value twice', () => {
  const names = [uploadMicroseconds(), uploadMicroseconds()] as const;
  expect(names[1]).toBeGreaterThan(names[0]);
  expect(Math.abs(names[0] / 1000 - Date.now())).toBeLessThan(60_000);
});

test('a notification to oneself arrives unchanged, and one to another user is refused', async () => {
  const { documents } = await servicesForTests();
  const notice = { title: 'Deleted: 50 % & more = less', action: '/campaign_details_screen?id=abc' };
  await ApiFunctions.instance.sendingNotification({ userId: person, clientId: person, ...notice });
  const other = uniqueId('other');
  const toOther = ApiFunctions.instance.sendingNotification({ userId: other, clientId: person, ...notice });
  await expect(toOther).rejects.toMatchObject({ code: 'refused' });

  const notificationsOf = (uid: string) => documents.query({ collection: `users/${uid}/user_notifications` });
  expect((await notificationsOf(person)).map(({ data }) => data)).toEqual([
    expect.objectContaining({ ...notice, body: '', seen: false }),
  ]);
  expect(await notificationsOf(other)).toEqual([]);
});
