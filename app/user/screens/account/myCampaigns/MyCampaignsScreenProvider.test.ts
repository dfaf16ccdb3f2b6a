import { expect, test, vi } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { MyCampaignsScreenProvider } from './MyCampaignsScreenProvider.ts';
import type { campaignTabs } from './tabOfCampaign.ts';

const { documents } = await servicesForTests();

test('shows every advertisement in its tab, across all pages, and moves it to another tab on refresh', async () => {
  const uid = uniqueId('advertiser');
  await signInAs(uid, { uid });
  const advertise = (name: string, second: number, more: StoredMap) => ({
    kind: 'replace' as const,
    path: `campaigns/${uid}${name}` as const,
    data: { id: name, area: 1, advertiser_uid: uid, date_time: new Timestamp(second), is_active: false, ...more },
  });
  const outdated = Array.from({ length: 12 }, (_, n) => advertise(`outdated${n}`, 100 + n, { need_update: true }));
  await documents.write(
    advertise('active', 300, { is_active: true }),
    advertise('pending', 200, { status: 'pending' }),
    ...outdated,
    advertise('sold', 2, { campaign_status: 'completed' }),
    advertise('blocked', 1, { status: 'pending', campaign_status: 'blocked' }),
  );
  await documents.settled();

  const mine = new MyCampaignsScreenProvider();
  const namesIn = async (tab: (typeof campaignTabs)[number]) => {
    while (mine.lists[tab].hasMore) await mine.lists[tab].loadMore();
    return mine.lists[tab].items.map(({ id }) => id);
  };
  expect(await namesIn('current')).toEqual(['active', 'pending', 'blocked']);
  expect(await namesIn('not updated')).toHaveLength(12);
  expect(await namesIn('closed')).toEqual(['sold']);

  await documents.write({
    kind: 'update',
    path: `campaigns/${uid}active`,
    data: { is_active: false, need_update: true },
  });
  await documents.settled();
  await mine.refresh();
  expect(await namesIn('current')).toEqual(['pending', 'blocked']);

  vi.spyOn(globalThis, 'fetch').mockRejectedValue(new TypeError('offline'));
  await mine.refresh();
  vi.restoreAllMocks();
  expect(await namesIn('current')).toEqual(['pending', 'blocked']);
});
