import { expect, test } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { Timestamp } from '#wire/values.ts';
import { AppProviderUser } from '../models/AppProviderUser.ts';
import { ProviderRepo } from './ProviderRepo.ts';

const repo = ProviderRepo.instance;

test('an update writes only the fields that were set', async () => {
  const { documents } = await servicesForTests();
  const uid = uniqueId();
  const before = { uid, full_name: 'Sara', rating_as_advertiser: 4.5, personal_profile: 'Engineer' };
  await signInAs(uid, before);
  expect(await repo.updateProviderData(new AppProviderUser({ uid, isAppRatedByUser: true }))).toBe(true);
  expect(await documents.read(`users/${uid}`)).toEqual({
    ...before,
    is_app_rated_by_user: true,
    user_app_language: 'ar',
    updated_from_vorlen: false,
  });
  expect(await repo.getAppProviderUser(uid)).toMatchObject({ personalProfile: 'Engineer', isAppRatedByUser: true });
});

test('updating a user or their last-seen time does not create a missing document', async () => {
  const { documents } = await servicesForTests();
  const uid = uniqueId();
  await signInAs(uid);
  const update = repo.updateProviderData(new AppProviderUser({ uid, fullName: 'Sara' }));
  await expect(update).rejects.toMatchObject({ code: 'document-deleted' });
  expect(await repo.updateProviderData(new AppProviderUser({ fullName: 'Sara' }))).toBe(false);
  await repo.setUserActiveInActive(uid, 'now');
  expect(await documents.read(`users/${uid}`)).toBeUndefined();
  expect(await repo.getAppProviderUser(uid)).toBeUndefined();
});

test('other users see whether a user has the app open, or when they left it', async () => {
  const uid = uniqueId();
  await signInAs(uid, { uid });
  for (const lastSeen of ['now' as const, new Timestamp(1_700_000_000, 5)]) {
    await repo.setUserActiveInActive(uid, lastSeen);
    expect((await repo.getAppProviderUser(uid))?.lastSeen).toEqual(lastSeen);
  }
});
