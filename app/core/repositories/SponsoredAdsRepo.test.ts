import { expect, test, vi } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import type { PictureEdit } from '#platform/pictures.ts';
import { loseNextResponse } from '#testing/loseNextResponse.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { submitConsoleDecision } from '#testing/submitConsoleDecision.ts';
import { GeoPoint, Timestamp } from '#wire/values.ts';
import { withoutNumberPrefix } from '#wire/withoutNumberPrefix.ts';
import { hasLostChanges } from '../data/storeOnce.ts';
import { SponsoredAds } from '../models/SponsoredAds.ts';
import { SponsoredAdsRepo } from './SponsoredAdsRepo.ts';

/** Replaces the worker that resizes pictures, because pictures cannot be decoded outside a browser. */
class PictureWorker {
  onmessage = (_message: { data: Blob }) => {};
  async postMessage({ picture, edit }: { picture: Blob; edit: PictureEdit }) {
    this.onmessage({ data: new Blob([`${await picture.text()}, ${edit.maxWidth} wide`]) });
  }
  terminate() {}
}

const repo = SponsoredAdsRepo.instance;
const { documents } = await servicesForTests();

test('only ad types with a price are offered, and reading the prices fails if there are none', async () => {
  await signInAs(uniqueId('business'));
  const path = 'configurations/sponsored_ads_price';
  await documents.write({ kind: 'replace', path, data: { vip_day_price: '120' } });
  await expect(repo.getPricesPerDay()).rejects.toThrow('No kind');
  await documents.write({ kind: 'update', path, data: { vip_day_price: 120, top_map_day_price: 12.5 } });
  expect(await repo.getPricesPerDay()).toEqual({ Vip: 120, TopMap: 12.5 });
  await documents.write({ kind: 'update', path, data: { on_map_day_price: 50 } });
  expect(await repo.getPricesPerDay()).toEqual({ Vip: 120, TopMap: 12.5, OnMap: 50 });
});

test('a sponsored ad is shown near its location from its approval until its days are over', async () => {
  const uid = uniqueId('business');
  await signInAs(uid, { uid, user_app_language: 'en' });
  const place = new GeoPoint(-35.2, 100.1);
  const near = new GeoPoint(-35.21, 100.1);
  const pickedImages = [new File(['first'], 'a.png'), new File(['second'], 'b.png')];
  const newAd = () => new SponsoredAds({ userId: uid, daysCount: 3, price: 150, locationPoint: place, pickedImages });

  const ad = newAd();
  ad.sponsoredAdsType = 'OnMap';
  const { fetch } = globalThis;
  const services = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (address, init) =>
      `${address}`.includes('generate_') ? new Response('{}', { status: 500 }) : fetch(address, init),
    );
  expect(await repo.createNewSponsoredAds(ad)).toBe(false);
  expect([ad.id, ad.pickedImages]).toEqual([undefined, pickedImages]);
  services.mockRestore();
  expect(await repo.createNewSponsoredAds(ad)).toBe(true);
  expect(ad).toMatchObject({ campaignNumber: expect.stringMatching(/^RS00\d+$/), pickedImages: [] });
  expect(await (await fetch(serviceAddress(`${ad.imageUrl}`))).text()).toBe('second');

  const adAboveMap = newAd();
  adAboveMap.sponsoredAdsType = 'TopMap';
  vi.stubGlobal('Worker', PictureWorker);
  loseNextResponse();
  expect(await repo.createNewSponsoredAds(adAboveMap)).toBe(false);
  const [sent] = await documents.query({
    collection: 'sponsored_ads',
    where: [
      { key: 'user_id', is: 'equal', value: uid },
      { key: 'sponsored_ads_type', is: 'equal', value: 'TopMap' },
    ],
  });
  await documents.write({ kind: 'update', path: `${sent?.path}`, data: { is_approved: true } });
  expect(await repo.createNewSponsoredAds(adAboveMap)).toBe(true);
  expect(hasLostChanges(adAboveMap)).toBe(false);
  vi.unstubAllGlobals();
  expect(await (await fetch(serviceAddress(`${adAboveMap.imageUrl}`))).text()).toBe('second, 240 wide');

  const findRunningAds = async (at: GeoPoint, type: 'OnMap' | 'TopMap' = 'OnMap') =>
    (await repo.getSponsoredAdsFromLatLng(at, type))?.map(({ id }) => id);
  expect(await findRunningAds(near)).toEqual([]);
  const path = `sponsored_ads/${ad.id}`;
  expect([
    await submitConsoleDecision('sponsored-ads', path, 'approve'),
    await submitConsoleDecision('sponsored-ads', path, 'approve'),
  ]).toEqual([true, false]);
  const { start_showing_date: from, end_showing_date: to } = (await documents.read(path)) ?? {};
  expect((to as Timestamp).seconds - (from as Timestamp).seconds).toBe(3 * 24 * 3600);
  const [notification] = await documents.query({ collection: `users/${uid}/user_notifications` });
  const lastDay = (to as Timestamp)
    .toDate()
    .toLocaleDateString('en-GB', { dateStyle: 'long', timeZone: 'Asia/Riyadh' });
  expect(`${notification?.data.title} ${notification?.data.body}`).toMatch(
    new RegExp(`#${withoutNumberPrefix(`${ad.campaignNumber}`)} .*${lastDay}`),
  );
  expect(await findRunningAds(near)).toEqual([ad.id]);
  expect([await findRunningAds(near, 'TopMap'), await findRunningAds(new GeoPoint(-35.3, 100.1))]).toEqual([[], []]);

  await documents.write({ kind: 'update', path, data: { end_showing_date: new Timestamp(1) } });
  expect(await findRunningAds(near)).toEqual([]);
  expect(await repo.createNewSponsoredAds(new SponsoredAds())).toBe(false);
});
