import { beforeEach, expect, test, vi } from 'vitest';
import { District } from '#core/models/District.ts';
import { navigateRemoveUntil, stack } from '#core/navigation/navigation.ts';
import { identity } from '#platform/identity.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { newId } from '#wire/newId.ts';
import { DistrictNewRateScreenProvider, ratedTopics } from './DistrictNewRateScreenProvider.ts';

const { documents } = await servicesForTests();

const close = vi.fn();
let district: District;

beforeEach(() => {
  district = new District({ districtEn: newId(), regionEn: 'Riyadh', countryEn: 'Saudi Arabia' });
  navigateRemoveUntil('map');
  close.mockClear();
});

const storedDistricts = async () =>
  (await documents.query({ collection: 'districts_v2' })).filter(
    ({ data }) => data.district_en === district.districtEn,
  );
const ratings = async (path: string) =>
  (await documents.query({ collection: `${path}/ratings` })).map(({ data }) => data);
const openEntryKinds = () => stack.openEntries.map(({ kind }) => kind);

function fillIn(...stars: number[]) {
  const form = new DistrictNewRateScreenProvider(district, close);
  ratedTopics.forEach((topic, place) => {
    if (stars[place]) form.rate(topic, stars[place]);
  });
  return form;
}

test('the first rating stores the district, and the next one is added to it', async () => {
  const [first, second] = [uniqueId('first'), uniqueId('second')];
  // Both users have opened the form before the district was stored.
  const forms = [fillIn(5, 4.5, 4, 3.5, 3), fillIn(1, 1, 1, 1, 1)] as const;
  forms[0].setComment('  ');
  forms[1].setComment(' Loud ');
  await signInAs(first);
  await forms[0].sendRateButton();
  expect([close.mock.calls.length, openEntryKinds()]).toEqual([1, ['screen', 'dialog']]);
  await signInAs(second);
  await forms[1].sendRateButton();

  const [only, ...others] = await storedDistricts();
  expect(others).toEqual([]);
  const given = await ratings(only?.path ?? '');
  expect(given).toHaveLength(2);
  expect(given).toContainEqual(
    expect.objectContaining({
      reviewer_user_id: first,
      electricity_water_rating: 5,
      educational_rating: 3,
      auto_avg_rating: 4,
      rating_content: '',
    }),
  );
  expect(given).toContainEqual(expect.objectContaining({ reviewer_user_id: second, rating_content: 'Loud' }));
});

test('does not send a rating with a missing topic', async () => {
  await signInAs(uniqueId());
  await fillIn(5, 4, 3, 0, 1).sendRateButton();
  expect([await storedDistricts(), close.mock.calls, openEntryKinds()]).toEqual([[], [], ['screen']]);
});

test('keeps the form open and shows an error if the rating cannot be stored', async () => {
  identity.signOut();
  const form = fillIn(5, 4, 3, 2, 1);
  await form.sendRateButton();
  expect([close.mock.calls, openEntryKinds(), form.rates.educationalRating]).toEqual([[], ['screen', 'dialog'], 1]);
});
