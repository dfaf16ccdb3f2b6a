import { afterAll, beforeAll, expect, test } from 'vitest';
import { language } from '#core/localization/language.ts';
import { tr } from '#core/localization/tr.ts';
import { Campaign } from '#core/models/Campaign.ts';
import type { StoredMap } from '#wire/values.ts';
import { specificationsOf } from './specifications.ts';

beforeAll(() => language.change('en_US'));
afterAll(() => language.change('ar_SA'));

const rooms = { bedrooms: 5, living_rooms: 2, kitchens: 1, bathrooms: 0, street_wide: 20 };
const everything = {
  driver_room: true,
  maid_room: true,
  swimming_pool: true,
  fire_chimney: true,
  elevator: true,
  basement: true,
  outSideStairs: true,
  air_conditioning: true,
  garden: true,
  car_garage: true,
  extension_room: true,
};
const roomy = 'driver_room maid_room';

test.each<[string, string, StoredMap, string]>([
  [
    'counts of nothing stay',
    'cat_16',
    { ...rooms, floor_no: '0', new_building: false, building_age: 0 },
    'bedrooms=5 living_rooms=2 kitchens=1 bathrooms=0 street_wide=20 meter_short floor_no=0 building_age=new',
  ],
  ['an old building tells its age', 'cat_1', { new_building: false, building_age: 12 }, 'building_age=12 years'],
  ['a new one tells that it is new', 'cat_1', { new_building: true, building_age: 12 }, 'new_building'],
  ['what was not answered has no row', 'cat_4', { bedrooms: null, floor_no: '', elevator: false, garden: null }, ''],
  [
    'a villa',
    'cat_4',
    everything,
    `${roomy} swimming_pool elevator basement outSideStairs air_conditioning garden extension_room`,
  ],
  ['a rest house', 'cat_26', everything, `${roomy} fire_chimney elevator air_conditioning car_garage`],
  ['a flat', 'cat_1', everything, 'elevator car_garage'],
  ['a storey', 'cat_2', everything, 'elevator'],
  ['anything else', 'cat_16', everything, ''],
])('%s', (_, categoryCode, moreDetails, rows) => {
  const found = specificationsOf(new Campaign({ categoryCode, moreDetails }));
  expect(found.map(({ label, value }) => (value === true ? label : `${label}=${value}`)).join(' ')).toBe(
    rows.replace(/(?<=[= ])(meter_short|new)\b/g, (key) => tr(key)),
  );
});
