import { autorun, runInAction } from 'mobx';
import { beforeEach, expect, test, vi } from 'vitest';
import { setServicesAddress } from '#platform/address.ts';
import { connection } from '#platform/connection.ts';
import { deviceId } from '#platform/device.ts';
import { identity } from '#platform/identity.ts';
import { preferences } from '#platform/preferences.ts';
import { pushes } from '#platform/push.ts';
import type { RunningServices } from '#services/start.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { AppUser } from '../models/AppUser.ts';
import { UsersRepo } from '../repositories/UsersRepo.ts';
import { checkUserLoggedIn, SettingsProvider } from './SettingsProvider.ts';

const settings = SettingsProvider.instance;
let services: RunningServices;
let uid: string;

beforeEach(async () => {
  services = await servicesForTests();
  uid = uniqueId();
});

test('a guest does not count as signed in, and neither does a user without a finished account', async () => {
  identity.signOut();
  settings.setAppUser(undefined);
  await settings.initializeApp();
  expect(checkUserLoggedIn()).toBe(false);

  await signInAs(uid);
  await settings.initializeApp();
  expect(checkUserLoggedIn()).toBe(false);
  expect(await services.documents.read(`users/${uid}`)).toBeUndefined();
});

test.each([
  ['this device', () => deviceId(), () => [pushes.token]],
  ['another device', () => 'tablet', () => ['of the tablet']],
])(
  'start-up loads the user, and push messages go to the device of the last sign-in: %s',
  async (_which, device, tokens) => {
    await signInAs(uid, { uid, full_name: 'Sara', device_id: device(), user_pn_token: ['of the tablet'] });
    await services.documents.write({
      kind: 'merge',
      path: 'app_links/campaign_default_image',
      data: { url: '/default.png' },
    });
    runInAction(() => {
      settings.campaignDefaultImageUrl = undefined;
    });
    await settings.initializeApp();
    expect(settings.appUser?.fullName).toBe('Sara');
    await expect.poll(() => settings.campaignDefaultImageUrl).toBe('/default.png');
    // Wait for the writes of the start-up: they are executed before this one.
    await UsersRepo.instance.updateUserAppLanguage('en');
    await expect.poll(async () => (await services.documents.read(`users/${uid}`))?.user_pn_token).toEqual(tokens());

    identity.signOut();
    expect(checkUserLoggedIn()).toBe(false);
  },
);

test('the default image is loaded when it is needed, even if loading it at start-up has failed', async () => {
  await services.documents.write({
    kind: 'merge',
    path: 'app_links/campaign_default_image',
    data: { url: '/default.png' },
  });
  identity.signOut();
  const readSpy = vi
    .spyOn(FirestoreService.instance, 'getDocumentSnapshot')
    .mockRejectedValueOnce(new Error('offline'));
  const started = new SettingsProvider();
  await started.initializeApp();
  await expect(readSpy.mock.results[0]?.value).rejects.toThrow('offline');
  expect(started.campaignDefaultImageUrl).toBeUndefined();

  const stop = autorun(() => started.campaignDefaultImageUrl);
  await expect.poll(() => started.campaignDefaultImageUrl).toBe('/default.png');
  stop();
});

test('start-up fails when the user cannot be loaded, and can be retried', async () => {
  await signInAs(uid, { uid });
  preferences.set('temp_user', 'broken');
  setServicesAddress('http://127.0.0.1:9');
  connection.close();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  settings.initializeApp();
  await vi.advanceTimersByTimeAsync(5_000);
  vi.useRealTimers();
  await expect(settings.ready).rejects.toThrow('no connection');

  setServicesAddress(services.address);
  // Reconnects without the pause that follows a failure.
  connection.close();
  await settings.initializeApp();
  expect(settings.appUser).toBeInstanceOf(AppUser);
  expect(settings.tempUser).toBeUndefined();
});
