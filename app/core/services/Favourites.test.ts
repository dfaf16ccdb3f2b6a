import { beforeEach, expect, test } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { AppUser } from '../models/AppUser.ts';
import { notices } from '../widgets/notices/notices.ts';
import { Favourites } from './Favourites.ts';
import { SettingsProvider } from './SettingsProvider.ts';

const { documents } = await servicesForTests();
const settings = SettingsProvider.instance;
const { includes, toggle } = Favourites.instance;

let uid: string;

beforeEach(async () => {
  uid = uniqueId('reader');
  const document = { uid, favourite_listings: ['kept'] };
  await signInAs(uid, document);
  settings.setAppUser(AppUser.fromMap(document));
});

const storedFavourites = async () => (await documents.read(`users/${uid}`))?.favourite_listings;

test('a favourite changes immediately, and the last of several quick taps is stored', async () => {
  const firstToggle = toggle('villa');
  expect(includes('villa')).toBe(true);
  toggle('villa');
  expect(includes('villa')).toBe(false);
  await firstToggle;
  expect([await storedFavourites(), settings.appUser?.favouriteListings]).toEqual([['kept'], ['kept']]);

  await Promise.all([toggle('villa'), toggle('villa'), toggle('villa'), toggle('kept')]);
  expect([await storedFavourites(), settings.appUser?.favouriteListings]).toEqual([['villa'], ['villa']]);
  expect(settings.appUser?.changes()).toEqual({});
});

test('a favourite that cannot be stored is reverted, and the user is notified', async () => {
  await documents.write({ kind: 'delete', path: `users/${uid}` });
  const toggling = toggle('villa');
  expect(includes('villa')).toBe(true);
  await toggling;
  expect([includes('villa'), notices.visibleNotices.at(-1)?.kind]).toEqual([false, 'snackBar']);
});

test('clear removes all favourites, but none if that cannot be stored', async () => {
  await Favourites.instance.clear();
  expect([await storedFavourites(), includes('kept')]).toEqual([[], false]);

  await toggle('villa');
  await documents.write({ kind: 'delete', path: `users/${uid}` });
  await expect(Favourites.instance.clear()).rejects.toThrow();
  expect(includes('villa')).toBe(true);
});

test('a guest cannot have favourites', async () => {
  settings.setAppUser(undefined);
  await toggle('villa');
  expect(includes('villa')).toBe(false);
});
