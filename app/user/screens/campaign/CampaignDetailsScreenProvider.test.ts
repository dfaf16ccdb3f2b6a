import { when } from 'mobx';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppUser } from '#core/models/AppUser.ts';
import { Campaign } from '#core/models/Campaign.ts';
import { CategoryCache } from '#core/repositories/CategoryCache.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { DynamicLinkService } from '#core/services/DynamicLinkService.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import { CampaignDetailsScreenProvider } from './CampaignDetailsScreenProvider.ts';

const { documents } = await servicesForTests();
const category = uniqueId('category');
await documents.write({
  kind: 'replace',
  path: `categories/${category}`,
  data: { id: category, code: category, category_type: 'sale', deleted: true, name: { ar: 'فيلا', en: 'Villa' } },
});
// The app caches the categories, and another test file may already have loaded them.
await CategoryCache.instance.reload();

let owner: string;
let id: string;
let page: CampaignDetailsScreenProvider;

beforeEach(() => {
  owner = uniqueId('owner');
  id = `${owner}villa`;
});
afterEach(() => page.dispose());

const advertise = (more: StoredMap = {}) =>
  documents.write(
    { kind: 'replace', path: `users/${owner}`, data: { uid: owner, phone_number: '+966500000001' } },
    {
      kind: 'replace',
      path: `campaigns/${id}`,
      data: { id, area: 300, advertiser_uid: owner, is_active: true, seen_count: 1, ...more },
    },
  );

function open(initialCampaign?: Campaign): CampaignDetailsScreenProvider {
  page = new CampaignDetailsScreenProvider(id, initialCampaign);
  page.start();
  return page;
}

async function signIn(uid: string): Promise<void> {
  await signInAs(uid, { uid, seen_listings: [] });
  SettingsProvider.instance.setAppUser(new AppUser({ uid, seenListings: [] }));
}

const waitUntilLoaded = () => when(() => page.isShown !== undefined);

test('shows the initial data first, then follows the stored advertisement and counts the view', async () => {
  await advertise({ price: 500 });
  const visitor = uniqueId('visitor');
  await signIn(visitor);
  open(new Campaign({ id, price: 400, isActive: true, advertiserUID: owner }));
  expect([page.campaign?.price, page.viewer]).toEqual([400, 'visitor']);
  await when(() => page.campaign?.price === 500);
  await documents.write({ kind: 'update', path: `campaigns/${id}`, data: { price: 600, is_active: false } });
  await when(() => page.campaign?.price === 600);

  await vi.waitFor(async () => {
    expect(await documents.read(`users/${visitor}`)).toMatchObject({ seen_listings: [id] });
    expect(await documents.read(`campaigns/${id}`)).toMatchObject({ seen_count: 2 });
  });
  expect(SettingsProvider.instance.appUser?.seenListings).toEqual([id]);

  await documents.write({ kind: 'delete', path: `campaigns/${id}` });
  await when(() => page.advertiser.state === 'done');
  expect([page.campaign?.price, page.isShown]).toEqual([600, true]);
});

test.each<[string, StoredMap | undefined, 'owner' | 'visitor', boolean]>([
  ['its owner can open an expired one', { is_active: false }, 'owner', true],
  ['other users cannot open an expired one', { is_active: false }, 'visitor', false],
  ['nobody can open a deleted one', undefined, 'owner', false],
])('visibility of an advertisement: %s', async (_, stored, viewer, isShown) => {
  if (stored) await advertise(stored);
  await signIn(viewer === 'owner' ? owner : uniqueId('visitor'));
  open(new Campaign({ id, isActive: false, advertiserUID: owner }));
  expect(page.campaign !== undefined).toBe(viewer === 'owner');
  await waitUntilLoaded();
  expect([page.isShown, page.campaign !== undefined]).toEqual([isShown, isShown]);
});

test('creates the share link in advance once an advertisement is active, and a new one after an edit', async () => {
  const createLink = vi.spyOn(DynamicLinkService.instance, 'createDynamicLink');
  await advertise({ is_active: false });
  await signIn(owner);
  open();
  await waitUntilLoaded();
  expect(createLink).not.toHaveBeenCalled();
  await documents.write({ kind: 'update', path: `campaigns/${id}`, data: { is_active: true } });
  await vi.waitFor(() => expect(createLink).toHaveBeenCalledOnce());
  await documents.write({ kind: 'update', path: `campaigns/${id}`, data: { description: 'ب'.repeat(600) } });
  await vi.waitFor(() => expect(createLink).toHaveBeenCalledTimes(2));
  expect(createLink.mock.lastCall?.[0].socialMetaTagParameters?.description).toBe('ب'.repeat(500));
  await documents.write({ kind: 'update', path: `campaigns/${id}`, data: { seen_count: 9 } });
  await when(() => page.campaign?.seenCount === 9);
  expect(createLink).toHaveBeenCalledTimes(2);
  createLink.mockRestore();
});

test('an action that waits for the advertisement to load is dropped when the page closes', async () => {
  const streamSpy = vi
    .spyOn(CampaignsRepo.instance, 'getCampaignStream')
    .mockReturnValue({ subscribe: () => () => {} });
  open(new Campaign({ id, isActive: true, advertiserUID: owner }));
  const act = vi.fn();
  const waiting = page.withLoadedCampaign(act);
  page.dispose();
  await waiting;
  expect(act).not.toHaveBeenCalled();
  streamSpy.mockRestore();
});

test('searches for similar advertisements again when the user returns after a failure', async () => {
  await advertise();
  open();
  await waitUntilLoaded();
  const searchSpy = vi.spyOn(CampaignsRepo.instance, 'getRelatedCampaigns').mockRejectedValueOnce(new Error('cut off'));
  await page.similar.start();
  expect(page.similar.state).toBe('failed');
  page.reload();
  await page.similar.start();
  expect(page.similar.state).toBe('done');
  const { similar } = page;
  page.reload();
  expect(page.similar).toBe(similar);
  searchSpy.mockRestore();
});

test('uses the shared contact number, then that of the advertisement, then that of the advertiser', async () => {
  await advertise({ category_code: category });
  open();
  expect(page.contactNumber).toBeUndefined();
  await when(() => page.contactNumber === '+966500000001');
  await documents.write({ kind: 'update', path: `campaigns/${id}`, data: { phone_number: '+966500000002' } });
  await when(() => page.contactNumber === '+966500000002');

  const text = vi.spyOn(remoteConfig, 'text');
  const values: Record<string, string> = { unified_number_is_active_sale: 'true', unified_number: '+966110000000' };
  text.mockImplementation((key) => values[key]);
  page.dispose();
  open();
  await when(() => page.contactNumber === '+966110000000');
  expect(page.campaign?.phoneNumber).toBe('+966500000002');
  text.mockRestore();
});
