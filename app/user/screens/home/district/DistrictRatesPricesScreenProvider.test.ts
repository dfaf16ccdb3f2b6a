import { expect, test, vi } from 'vitest';
import { District } from '#core/models/District.ts';
import { navigateRemoveUntil, stack } from '#core/navigation/navigation.ts';
import { MapRepo } from '#core/repositories/MapRepo.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { identity } from '#platform/identity.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { newId } from '#wire/newId.ts';
import { Timestamp } from '#wire/values.ts';
import { DistrictRatesPricesScreenProvider } from './DistrictRatesPricesScreenProvider.ts';

const { documents } = await servicesForTests();

const newDistrict = () => new District({ districtEn: newId(), regionEn: 'Riyadh', countryEn: 'Saudi Arabia' });

async function openDistrict(district: District) {
  const close = vi.fn();
  const provider = new DistrictRatesPricesScreenProvider(district, 'rates', close);
  await provider.details.start();
  return { provider, close, details: provider.details.value };
}

test('sorts prices by half-year, newest first, and compares each with the one before it', async () => {
  const district = newDistrict();
  await signInAs(uniqueId());
  const id = await MapRepo.instance.createDistrict(district);
  const prices = { '2021_1': 3100, '2022_1': 3000, '2020_2': 3100, '2021_2': 3200 };
  await documents.write(
    ...Object.entries(prices).map(([half, price]) => ({
      kind: 'replace' as const,
      path: `districts_v2/${id}/years_halfs/${half}`,
      data: { average_meter_price: price },
    })),
  );
  const { details } = await openDistrict(district);
  expect(details?.averagePrices.map(({ id, isRising }) => [id, isRising])).toEqual([
    ['2022_1', false],
    ['2021_2', true],
    ['2021_1', false],
    ['2020_2', true],
  ]);
});

test('offers to rate a district on the ratings page, unless the user has already rated it', async () => {
  const district = newDistrict();
  const person = uniqueId();
  await signInAs(person);
  const first = await openDistrict(district);
  expect(first.details).toEqual({ averagePrices: [], isAlreadyRated: false });
  expect(first.provider.canRate).toBe(true);
  first.provider.onPageChanged(1);
  expect(first.provider.canRate).toBe(false);

  const id = await MapRepo.instance.createDistrict(district);
  await documents.write(
    ...Array.from({ length: 21 }, (_, day) => ({
      kind: 'replace' as const,
      path: `districts_v2/${id}/ratings/rating${day}`,
      data: { id: `rating${day}`, reviewer_user_id: day ? 'other' : person, date_time: new Timestamp(day * 86_400) },
    })),
  );
  const { provider, details } = await openDistrict(district);
  expect(provider.canRate).toBe(false);
  const ratings = details?.ratings;
  expect([ratings?.items.length, ratings?.items[0]?.id, ratings?.hasMore]).toEqual([20, 'rating20', true]);
  await ratings?.loadMore();
  expect([ratings?.items.length, ratings?.items[20]?.id, ratings?.hasMore]).toEqual([21, 'rating0', false]);
});

test('asks guests to sign in before the rating form opens', async () => {
  identity.signOut();
  SettingsProvider.instance.setAppUser(undefined);
  navigateRemoveUntil('map');
  const { provider, close } = await openDistrict(newDistrict());
  expect(provider.canRate).toBe(true);
  provider.newRatingButton();
  expect(stack.openEntries.map(({ kind }) => kind)).toEqual(['screen', 'dialog']);
  expect(close).not.toHaveBeenCalled();
});
