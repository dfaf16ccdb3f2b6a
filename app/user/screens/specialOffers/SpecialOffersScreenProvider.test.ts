import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { AppCache } from '#core/data/AppCache.ts';
import { Attributes } from '#core/models/Attributes.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { Name } from '#core/models/Name.ts';
import { navigateTo, stack } from '#core/navigation/navigation.ts';
import { LocationRepo } from '#core/repositories/LocationRepo.ts';
import { uniqueCampaigns } from '#core/widgets/campaigns/uniqueCampaigns.ts';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import { SpecialOffersScreenProvider } from './SpecialOffersScreenProvider.ts';

const { documents } = await servicesForTests();
const category = uniqueId('category');
const special = { campaign_type: 'special' };
const own = { isQeshOffer: true };

beforeEach(() => AppCache.instance.cacheObject('pagination_hits_per_page', 3));
afterEach(() => {
  AppCache.instance.cacheObject('pagination_hits_per_page', undefined);
  vi.restoreAllMocks();
});

/** Publishes advertisements that are far apart from each other, each older than the previous one. */
async function publish(campaigns: Record<string, StoredMap>): Promise<void> {
  const writes = Object.entries(campaigns).map(([name, values], age) => ({
    kind: 'replace' as const,
    path: `campaigns/${category}${name}`,
    data: {
      id: category + name,
      area: 100,
      is_active: true,
      category_code: category,
      location_point: new GeoPoint(-10 * age, 10),
      date_time: new Timestamp(1000 - age),
      ...values,
    },
  }));
  await documents.write(...writes);
}

const names = (campaigns: Campaign[]) =>
  uniqueCampaigns(campaigns)
    .filter(({ id }) => id?.startsWith(category))
    .map(({ id }) => id?.slice(category.length));

async function readAll(offers: SpecialOffersScreenProvider) {
  while (offers.pages.hasMore) await offers.pages.loadMore();
  return { own: names(offers.qeshOffers).sort(), special: names(offers.specialOffers).sort() };
}

test('loads every offer in the country page by page, and finds only offers when a filter is set', async () => {
  const place = new GeoPoint(-61.5, 61.5);
  await publish({
    ...Object.fromEntries(['a', 'b', 'c', 'd'].map((name) => [name, { ...special, pool: 'yes' }])),
    ordinary: { pool: 'yes' },
    ours: own,
    oursWithPool: { ...own, pool: 'yes' },
    near: { ...special, location_point: place },
  });
  vi.spyOn(LocationRepo.instance, 'requestLocationPermission').mockResolvedValue('granted');
  vi.spyOn(LocationRepo.instance, 'getLocation').mockResolvedValue(place);
  const offers = new SpecialOffersScreenProvider();
  offers.start();
  await vi.waitUntil(() => names(offers.specialOffers).includes('near'));
  expect(await readAll(offers)).toEqual({ own: ['ours', 'oursWithPool'], special: ['a', 'b', 'c', 'd', 'near'] });

  navigateTo(null);
  const previousPages = offers.pages;
  const filtering = offers.showFilterScreen();
  stack.screens
    .at(-1)
    ?.close([
      new Attributes({ parameterKey: 'category_code', values: [Name.ofText(category)] }),
      new Attributes({ parameterKey: 'pool', values: [Name.ofText('yes')], isRequiredInSearch: false }),
    ]);
  await filtering;
  expect(offers.pages).not.toBe(previousPages);
  expect(offers.specialOffers).toEqual([]);
  expect(await readAll(offers)).toEqual({ own: ['oursWithPool'], special: ['a', 'b', 'c', 'd'] });

  offers.refresh();
  expect((await readAll(offers)).own).toEqual(['ours', 'oursWithPool']);
});
