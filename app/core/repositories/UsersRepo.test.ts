import { beforeEach, expect, test, vi } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import { deviceId } from '#platform/device.ts';
import { documents as hosted } from '#platform/documents.ts';
import { identity } from '#platform/identity.ts';
import { pushes } from '#platform/push.ts';
import type { RunningServices } from '#services/start.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { submitConsoleDecision } from '#testing/submitConsoleDecision.ts';
import { ServiceError } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import { firstValueOf } from '../data/subscribable.ts';
import { AppProviderUser } from '../models/AppProviderUser.ts';
import { UsersRepo } from './UsersRepo.ts';

const repo = UsersRepo.instance;
let services: RunningServices;
let uid: string;

beforeEach(async () => {
  services = await servicesForTests();
  uid = uniqueId();
  await signInAs(uid, { uid, full_name: 'Sara' });
});

const readUser = (id = uid) => services.documents.read(`users/${id}`);
const storeUser = (id: string, data: StoredMap) =>
  services.documents.write({ kind: 'replace', path: `users/${id}`, data: { uid: id, ...data } });

test('creating an account replaces the whole document, and works only for the signed-in user', async () => {
  await storeUser(uid, { full_name: 'Sara', left_over: true, orders_count: 2 });
  expect(await repo.createNewUser(new AppProviderUser({ uid, fullName: 'Sara Ahmad' }))).toBe(true);
  const document = await readUser();
  expect(document).toMatchObject({ full_name: 'Sara Ahmad', status: 'approved', orders_count: 2 });
  expect(document).not.toHaveProperty('left_over');

  const other = uniqueId();
  expect(await repo.createNewUser(new AppProviderUser({ uid: other }))).toBe(false);
  expect(await readUser(other)).toBeUndefined();
});

test('an earlier request to create the account has no effect if it arrives after the retry', async () => {
  uid = uniqueId();
  await signInAs(uid);
  const phoneNumber = `+${uid}`;
  await services.documents.write({ kind: 'replace', path: `phone_numbers/${phoneNumber}`, data: { uid } });
  const write = hosted.write.bind(hosted);
  let deliverLate = async () => {};
  vi.spyOn(hosted, 'write').mockImplementationOnce(async (...writes) => {
    deliverLate = () => write(...writes);
    throw new ServiceError('offline', 'There is no connection to the services.');
  });
  expect(await repo.createNewUser(new AppProviderUser({ uid, phoneNumber, fullName: 'Sara' }))).toBe(false);
  expect(await repo.createNewUser(new AppProviderUser({ uid, phoneNumber, fullName: 'Sara Ahmad' }))).toBe(true);
  await expect(deliverLate()).rejects.toMatchObject({ code: 'exists' });
  expect(await readUser()).toMatchObject({ full_name: 'Sara Ahmad' });
});

test('only the latest device gets pushes, and an older device can remove only its own token', async () => {
  await storeUser(uid, { user_pn_token: ['phone', 'tablet'], provider_pn_token: ['partner'] });
  await repo.setUserToken('newer', 'user');
  expect(await readUser()).toMatchObject({ user_pn_token: ['newer'], provider_pn_token: ['partner'] });
  await repo.setUserToken('phone', 'user', { addingToken: false });
  expect(await readUser()).toMatchObject({ user_pn_token: ['newer'], user_visits_count: 2 });
  await repo.setUserToken('newer', 'user', { addingToken: false });
  expect(await readUser()).toMatchObject({ user_pn_token: [], user_visits_count: 3 });

  await repo.setUserDeviceId();
  const isHere = { device_id: deviceId(), user_pn_token: [pushes.token] };
  await expect.poll(() => readUser()).toMatchObject(isHere);
});

test('a guest has no document, and updates by a guest are ignored', async () => {
  identity.signOut();
  await repo.setUserDeviceId();
  await repo.setUserToken('token', 'user');
  await repo.updateUserAppLanguage('en');
  await repo.updateUserNotificationsCount(0);
  expect(await firstValueOf(repo.getAppUserStream())).toBeUndefined();
  expect(await services.documents.query({ collection: 'users', where: [] })).not.toContainEqual(
    expect.objectContaining({ id: expect.stringMatching(/^(undefined|null)$/) }),
  );
});

test('following can be switched on and off, and is visible to both users', async () => {
  const advertiser = uniqueId('advertiser');
  await storeUser(advertiser, {});
  const follows = () => repo.checkIfUserIsFollower({ followedId: advertiser, followerId: uid });
  const followers = () => firstValueOf(repo.getUserFollowers(advertiser));
  const followed = async () => (await repo.getAppUser(uid))?.followingAdvertisers;

  expect(await follows()).toBe(false);
  expect(await repo.addOrRemoveFollowerToUser(advertiser)).toBe(true);
  expect([await follows(), await followers(), await followed()]).toEqual([true, [uid], [advertiser]]);
  expect(await repo.addOrRemoveFollowerToUser(advertiser)).toBe(false);
  expect([await follows(), await followers(), await followed()]).toEqual([false, [], []]);

  for (const nobody of [uid, uniqueId(), `${advertiser}/followers/${uid}`])
    await expect(repo.addOrRemoveFollowerToUser(nobody)).rejects.toThrow();
  expect(await repo.checkIfUserIsFollower({ followedId: 'a/b', followerId: uid })).toBe(false);
});

test('the list of followed advertisers has no duplicates', async () => {
  for (const advertiser of ['a', 'b', 'a']) await repo.addRemoveAdvertiserToFollowing(uid, advertiser, true);
  expect((await repo.getAppUser(uid))?.followingAdvertisers).toEqual(['a', 'b']);
  await repo.addRemoveAdvertiserToFollowing(uid, 'a', false);
  expect((await repo.getAppUser(uid))?.followingAdvertisers).toEqual(['b']);
});

test.each([
  ['pic.jpg', 'pic.jpg'],
  ['C:\\Pictures\\me.png', 'me.png'],
  ['../../other/..\u0000./صورة.jpg', 'صورة.jpg'],
  ['..', ''],
])('the profile picture "%s" is stored in the user’s own folder', async (name, kept) => {
  const address = await repo.uploadUserProfilePicture(new File(['x'], name), uid);
  expect(decodeURIComponent(address)).toMatch(new RegExp(`/users/${uid}/\\d{13}${kept}\\?`));
  expect(await (await fetch(serviceAddress(address))).text()).toBe('x');
});

test('a user who is blocked on the console is notified immediately', async () => {
  const seen: (boolean | undefined)[] = [];
  const unsubscribe = repo.getAppUserStream().subscribe((user) => seen.push(user?.isBlocked));
  await expect.poll(() => seen).toEqual([false]);
  await submitConsoleDecision('people', `users/${uid}`, 'block');
  await expect.poll(() => seen.at(-1)).toBe(true);
  unsubscribe();
});
