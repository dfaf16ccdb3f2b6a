import { beforeEach, expect, test } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { firstValueOf } from '../../data/subscribable.ts';
import type { Campaign } from '../../models/Campaign.ts';
import { CampaignsRepo } from './CampaignsRepo.ts';

const repo = CampaignsRepo.instance;
const services = await servicesForTests();
let uid: string;

beforeEach(async () => {
  uid = uniqueId();
  await signInAs(uid, { uid });
});

const readUser = () => services.documents.read(`users/${uid}`);
const idOf = (name: string | number) => `${uid}campaign${name}`;
const names = (campaigns: Campaign[]) => campaigns.map(({ id }) => id?.replace(idOf(''), ''));

/** Stores advertisements of the current user, the newest first. */
function publish(...campaigns: StoredMap[]): Promise<void> {
  return services.documents.write(
    ...campaigns.map((data, n) => ({
      kind: 'replace' as const,
      path: `campaigns/${idOf(n)}`,
      data: { id: idOf(n), area: 1, advertiser_uid: uid, is_active: true, date_time: new Timestamp(1000 - n), ...data },
    })),
  );
}

test('pages of an advertiser’s advertisements are full, even if blocked or unreadable ones are skipped', async () => {
  const blocked = { campaign_status: 'blocked' };
  const shown = { campaign_status: 'published' };
  await publish(shown, blocked, blocked, shown, { area: 'large' }, shown, { is_active: false }, shown, blocked);
  const first = await repo.getUserCampaigns(uid, { isActive: true, limit: 3 });
  const second = await repo.getUserCampaigns(uid, { isActive: true, limit: 3, next: first.next });
  expect([names(first.items), names(second.items), second.next]).toEqual([['0', '3', '5'], ['7'], undefined]);
  expect(names((await repo.getUserCampaigns(uid, { isActive: false })).items)).toEqual(['6']);
  expect((await repo.getUserCampaigns(uid, { isActive: false, needUpdate: true })).items).toEqual([]);
});

test('favourites exclude advertisements that are deleted or must be renewed', async () => {
  expect(await repo.getUserCampaignsFavourites(uid)).toEqual([]);
  await publish(...Array.from({ length: 25 }, (_, n) => ({ need_update: n === 12, is_active: n !== 13 })));
  await Promise.all(
    ['gone', ...Array(25).keys()].map((name) => repo.addRemoveCampaignToFavorites(uid, idOf(name), true)),
  );
  await repo.addRemoveCampaignToFavorites(uid, idOf(3), true);
  await repo.addRemoveCampaignToFavorites(uid, idOf(4), false);
  expect((await readUser())?.favourite_listings).toHaveLength(25);
  const favourites = names(await repo.getUserCampaignsFavourites(uid));
  expect(favourites).toHaveLength(23);
  expect(favourites).not.toContain('12');

  await repo.removeAllCampaignsFromFavorites(uid);
  expect(await readUser()).toMatchObject({ favourite_listings: [] });
});

test('seen advertisements keep their order, and only failures to update favourites are thrown', async () => {
  for (const id of ['a', 'b', 'a', 'c']) await repo.addSeenCampaigns(uid, id);
  await repo.removeSeenCampaign(uid, 'a');
  expect(await readUser()).toMatchObject({ seen_listings: ['b', 'c'] });

  const other = uniqueId('other');
  await repo.addSeenCampaigns(other, 'a');
  await repo.removeSeenCampaign(other, 'a');
  for (const add of [true, false])
    await expect(repo.addRemoveCampaignToFavorites(other, 'a', add)).rejects.toMatchObject({
      code: 'document-deleted',
    });
});

test('an advertisement can be read and watched by its id, and is undefined if the id is empty or unknown', async () => {
  await publish({ price: 5 });
  expect(await repo.getCampaign(idOf(0))).toMatchObject({ price: 5 });
  expect(await firstValueOf(repo.getCampaignStream(idOf(0)))).toMatchObject({ price: 5 });
  for (const id of ['', 'none']) {
    expect(await repo.getCampaign(id)).toBeUndefined();
    expect(await firstValueOf(repo.getCampaignStream(id))).toBeUndefined();
  }
});
