import { when } from 'mobx';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { stack } from '#core/navigation/navigation.ts';
import { servicesForTests } from '#testing/services.ts';
import { newId } from '#wire/newId.ts';
import { GeoPoint, type StoredMap, Timestamp } from '#wire/values.ts';
import { HomeAds } from './HomeAds.ts';

const { documents } = await servicesForTests();

/** Location of the ads, different in each test. */
let place: GeoPoint;
let ads: HomeAds;

beforeEach(() => {
  place = new GeoPoint(-60 + Math.random() * 50, Math.random() * 170);
  ads = new HomeAds();
  vi.stubGlobal(
    'Image',
    class {
      src = '';
      async decode() {
        if (this.src.includes('broken')) throw new Error('It cannot be read.');
      }
    },
  );
});
afterEach(() => vi.unstubAllGlobals());

async function publishAd(type: 'OnMap' | 'TopMap' | 'Vip', data: StoredMap = {}): Promise<string> {
  const id = newId();
  const ad = {
    id,
    sponsored_ads_type: type,
    location_point: place,
    image_url: `/pictures/${id}.png`,
    is_active: true,
    is_approved: true,
    start_showing_date: new Timestamp(1),
    end_showing_date: new Timestamp(4_000_000_000),
    ...data,
  };
  await documents.write({ kind: 'replace', path: `sponsored_ads/${id}`, data: ad });
  return id;
}

const markerIds = () => ads.markers.map(({ id }) => id).sort();
const idsOf = (list: { id?: string }[]) => list.map(({ id }) => id);

const expectStrip = async (load: () => void, expected: (string | undefined)[]) => {
  load();
  await vi.waitFor(() => expect(idsOf(ads.topMapAds)).toEqual(expected));
};

test('the strip shows the ads near the centre of the map', async () => {
  const north = (kilometres: number) => new GeoPoint(place.latitude + kilometres / 111.2, place.longitude);
  const [here, next, edge] = [
    await publishAd('TopMap'),
    await publishAd('TopMap', { location_point: north(9) }),
    await publishAd('TopMap', { location_point: north(-12) }),
  ];
  await expectStrip(() => ads.load(place, 14, []), [here]);
  // After a small move the first ad stays, and the nearer one is added after it.
  await expectStrip(() => ads.load(north(5.5), 14, []), [here, next]);
  await expectStrip(() => ads.load(north(8), 14, []), [next]);
  await expectStrip(() => ads.load(north(40), 14, []), []);
  // The whole town is visible.
  await expectStrip(() => ads.load(place, 11, [north(-15), north(15)]), [here, next, edge]);
  // If the whole country is visible, only ads near the centre are shown.
  await expectStrip(() => ads.load(north(60), 5, [north(-900), north(900)]), []);
});

test('a closed strip only reappears with ads that it has not shown before', async () => {
  const first = await publishAd('TopMap');
  ads.load(place, 10, []);
  await when(() => ads.topMapAdsShowed);
  expect(idsOf(ads.topMapAds)).toEqual([first]);
  ads.hideSponsoredTopMapAds();
  expect(ads.topMapAdsShowed).toBe(false);

  const second = await publishAd('TopMap');
  ads.load(place, 10, []);
  await when(() => ads.topMapAdsShowed);
  expect(idsOf(ads.topMapAds)).toEqual([second]);
});

test('shows ads with a location and a picture on the map, but only at zooms above 15', async () => {
  const id = await publishAd('OnMap');
  await publishAd('OnMap', { image_url: '/pictures/broken.png' });
  ads.load(place, 15.01, []);
  await when(() => ads.markers.length > 0);
  expect(markerIds()).toEqual([id, `${id}1`]);
  ads.load(place, 15, []);
  expect(markerIds()).toEqual([]);
});

test('ignores late responses after the map has moved', async () => {
  await publishAd('OnMap');
  const here = place;
  place = new GeoPoint(-place.latitude, place.longitude);
  const id = await publishAd('OnMap');
  ads.load(here, 16, []);
  ads.load(place, 16, []);
  await when(() => ads.markers.length > 0);
  expect(markerIds()).toEqual([id, `${id}1`]);
});

test('the close button of an ad on the map hides it until the next load', async () => {
  const [id, other] = [await publishAd('OnMap'), await publishAd('OnMap')];
  ads.load(place, 16, []);
  await when(() => ads.markers.length === 4);
  ads.markers.find((marker) => marker.id === `${id}1`)?.onTap?.();
  expect(markerIds()).toEqual([other, `${other}1`]);

  ads.load(place, 16, []);
  await when(() => ads.markers.length === 4);
  expect(markerIds()).toEqual([id, `${id}1`, other, `${other}1`].sort());
});

test('starts the ads after a start of the app with a random one', async () => {
  const both = [await publishAd('Vip'), await publishAd('Vip')];
  const firsts = new Set();
  for (let start = 0; start < 40; start++) {
    await ads.loadVipAds();
    firsts.add(ads.vipAds[0]?.id);
  }
  expect([...firsts]).toEqual(expect.arrayContaining(both));
});

test('shows the ads after a start again on the next day, but not after a reload', async () => {
  const id = await publishAd('Vip');
  const shown: boolean[] = [];
  for (const days of [0, 0, 1]) {
    const page = new HomeAds();
    vi.setSystemTime(Date.now() + days * 24 * 60 * 60 * 1000);
    await page.loadVipAds();
    const closed = page.showSponsoredVipAds();
    shown.push(idsOf(page.vipAds).includes(id) && stack.top?.kind === 'dialog');
    page.dismissSponsoredAdsDialog();
    await closed;
  }
  vi.useRealTimers();
  expect(shown).toEqual([true, false, true]);
});
