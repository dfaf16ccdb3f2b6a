import { expect, test } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { GeoPoint } from '#wire/values.ts';
import { NewCampaignLocationScreenProvider } from './NewCampaignLocationScreenProvider.ts';

test('reloads the map each time the location was changed in a later step', () => {
  const campaign = new Campaign();
  const step = new NewCampaignLocationScreenProvider(campaign);
  const pick = (longitude: number) => step.write({ location: new GeoPoint(24, longitude), address: 'a', names: {} });
  const correct = (longitude: number) => Object.assign(campaign, { locationPoint: new GeoPoint(24, longitude) });
  const corrections = [() => pick(46), () => correct(47), () => pick(46), () => correct(47)].map((change) => {
    change();
    step.reload();
    return step.laterChanges;
  });
  expect(corrections).toEqual([0, 1, 1, 2]);
});

test('changing the location replaces all place names of the previous one', () => {
  const searchData = { district_ar: 'النرجس', district_en: 'Al Narjis', city_ar: 'الرياض', floors: 2 };
  const campaign = new Campaign({ searchData });
  const names = { districtAr: 'الحمراء', cityAr: 'جدة' };
  new NewCampaignLocationScreenProvider(campaign).write({ location: new GeoPoint(21.5, 39.2), address: 'a', names });
  expect(campaign.searchData).toMatchObject({ district_ar: 'الحمراء', district_en: null, city_ar: 'جدة', floors: 2 });
});
