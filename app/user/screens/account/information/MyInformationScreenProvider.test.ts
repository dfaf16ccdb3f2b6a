import { beforeEach, expect, test } from 'vitest';
import { AppUser } from '#core/models/AppUser.ts';
import { defaultProfilePicture } from '#core/models/defaultPictures.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { countryOf } from '#core/widgets/countries/countries.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import { MyInformationScreenProvider } from './MyInformationScreenProvider.tsx';

const { documents } = await servicesForTests();
const settings = SettingsProvider.instance;

let uid: string;
let stored: StoredMap;
let form: MyInformationScreenProvider;

beforeEach(async () => {
  uid = uniqueId();
  stored = { uid, full_name: 'Sara', email: 'sara@example.com', profile_type: 'provider', user_image: '/sara.jpg' };
  await signInAs(uid, stored);
  settings.setAppUser(AppUser.fromMap(stored));
  form = new MyInformationScreenProvider(() => {});
});

const read = () => documents.read(`users/${uid}`);

test('stores only the changed details, and does not show them elsewhere before they are stored', async () => {
  form.change({ fullName: ' Sara Ahmad ', nationality: countryOf('EG') });
  expect([settings.appUser?.fullName, settings.appUser?.nationality]).toEqual(['Sara', undefined]);
  expect(await form.updateUserInformation()).toBe(true);
  expect(await read()).toMatchObject({ ...stored, full_name: 'Sara Ahmad', nationality: { code: 'EG' } });
  expect([settings.appUser?.fullName, settings.appUser?.nationality?.code]).toEqual(['Sara Ahmad', 'EG']);
});

test('removes or replaces the profile picture', async () => {
  form.changeImage(undefined);
  expect([form.profileImageUrl, await form.updateUserInformation()]).toEqual([undefined, true]);
  expect((await read())?.user_image).toBe('');

  form.changeImage(new File(['me'], 'me.png'));
  await form.updateUserInformation();
  const { user_image } = (await read()) ?? {};
  expect(user_image).toContain('me.png');
  expect(settings.appUser?.userProfileImage).toBe(user_image);

  settings.setAppUser(new AppUser({ uid, userProfileImage: defaultProfilePicture }));
  expect(new MyInformationScreenProvider(() => {}).profileImageUrl).toBeUndefined();
});

test('keeps the changes in the form when storing them fails, and does not show them elsewhere', async () => {
  await documents.write({ kind: 'delete', path: `users/${uid}` });
  form.change({ fullName: 'Sara Ahmad' });
  expect(await form.updateUserInformation()).toBe(false);
  expect([form.details.fullName, settings.appUser?.fullName]).toEqual(['Sara Ahmad', 'Sara']);
});
