import { expect, test, vi } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { GeoPoint } from '#wire/values.ts';
import { GeoCode } from '../data/GeoCode.ts';
import { District } from '../models/District.ts';
import { DistrictRating } from '../models/DistrictRating.ts';
import { MapRepo } from './MapRepo.ts';

const repo = MapRepo.instance;
const { documents } = await servicesForTests();
const turaif = new GeoPoint(31.6725, 38.6637);
const sea = new GeoPoint(20, 38);

test('a point has names in both languages; the nearest city is used if there is no district nearby', async () => {
  const riyadh = { regionAr: 'الرياض', regionEn: 'Riyadh', cityAr: 'الرياض', cityEn: 'Riyadh' };
  const country = { countryAr: 'السعودية', countryEn: 'Saudi Arabia' };
  const narjis = new GeoPoint(24.8767729, 46.6691357);
  expect(await GeoCode.getGeoCode(narjis)).toEqual({
    ...country,
    ...riyadh,
    districtAr: 'النرجس',
    districtEn: 'Al Narjis',
  });
  expect(await GeoCode.getGeoCode(turaif, 'en')).toEqual({
    countryEn: 'Saudi Arabia',
    regionEn: 'Northern Borders',
    cityEn: 'Northern Borders',
    districtEn: 'Turaif',
  });
  expect(await GeoCode.getGeoCode(sea)).toBeUndefined();

  const { fetch } = globalThis;
  const fetchSpy = vi
    .spyOn(globalThis, 'fetch')
    .mockImplementation(async (address, init) =>
      `${address}`.includes('language=ar') ? new Response('{}', { status: 500 }) : fetch(address, init),
    );
  expect(await GeoCode.getGeoCode(narjis)).toMatchObject({ districtAr: undefined, districtEn: 'Al Narjis' });
  fetchSpy.mockRestore();
});

test('creating the same district several times at once stores it only once', async () => {
  await signInAs(uniqueId());
  const names = { districtEn: uniqueId('district'), regionEn: 'Riyadh', countryEn: 'Saudi Arabia' };
  const ids = await Promise.all([1, 2, 3].map(() => repo.createDistrict(new District(names))));
  expect(new Set(ids).size).toBe(1);
  expect(await repo.checkIfDistrictExists(names)).toMatchObject({ id: ids[0] });
  expect(
    await documents.count({
      collection: 'districts_v2',
      where: [{ key: 'district_en', is: 'equal', value: names.districtEn }],
    }),
  ).toBe(1);
});

test('a district has an average rating once users have rated it', async () => {
  const [first, second] = [uniqueId('first'), uniqueId('second')];
  await signInAs(first);
  const district = (await repo.getDistrictFromLatLng(turaif)) as District;
  expect(district).toMatchObject({ districtAr: 'طريف', districtEn: 'Turaif', id: undefined, rating: undefined });

  const id = await repo.createDistrict(district);
  const some = { electricityWaterRating: 4, internetRating: 5, streetRating: 3 };
  const rating = new DistrictRating({ reviewerUserId: first, ...some });
  expect(await repo.addDistrictRating(id, rating)).toBe(true);
  expect(rating.autoAvgRating).toBe(2.4);
  await signInAs(second);
  const best = {
    electricityWaterRating: 5,
    internetRating: 5,
    streetRating: 5,
    medicalRating: 5,
    educationalRating: 5,
  };
  // The app asks each user only once. If a user rates again anyway, the latest rating counts.
  await repo.addDistrictRating(id, new DistrictRating({ reviewerUserId: second, internetRating: 0 }));
  await repo.addDistrictRating(id, new DistrictRating({ reviewerUserId: second, ...best, ratingContent: 'Quiet' }));
  await documents.settled();

  const topics = { electricityWater: 4.5, internet: 5, streets: 4, medical: 2.5, educational: 2.5 };
  expect(await repo.getDistrictFromLatLng(turaif)).toMatchObject({ id, rating: 3.7, propertiesAvgRating: topics });

  const page = await repo.getDistrictRating(id, { limit: 1 });
  expect(page.items).toMatchObject([{ ratingContent: 'Quiet', medicalRating: 5 }]);
  const last = await repo.getDistrictRating(id, { limit: 2, next: page.next });
  expect(last).toMatchObject({ items: [{ internetRating: 0 }, { id: rating.id }], next: undefined });
  const haveRated = [first, second, uniqueId()].map((uid) => repo.checkIfDistrictAlreadyRatedByUser(id, uid));
  expect(await Promise.all(haveRated)).toEqual([true, true, false]);
});

test('a location without names cannot be stored or rated as a district', async () => {
  await signInAs(uniqueId());
  expect(await repo.getDistrictFromLatLng(undefined)).toBeUndefined();
  const nowhere = (await repo.getDistrictFromLatLng(sea)) as District;
  expect(nowhere).toMatchObject({ districtAr: '', districtEn: '', regionEn: '', countryEn: '' });
  await expect(repo.createDistrict(nowhere)).rejects.toThrow('without names');
  await expect(repo.createDistrict(new District({ districtEn: ' ', regionEn: 'a', countryEn: 'b' }))).rejects.toThrow();
  await expect(repo.addDistrictRating('', new DistrictRating())).rejects.toThrow('stored district');
});
