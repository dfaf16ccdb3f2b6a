import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';

export type Specification = {
  label: TextKey;
  /** True is a tick. */
  value: string | true;
};

const villas = ['cat_4', 'cat_15'];
const restHouses = ['cat_26', 'cat_27', 'cat_7', 'cat_10'];
const roomy = [...villas, ...restHouses];

/** What a building can have, in the order of the page, and the categories whose advertisers are asked for it. */
const features: [key: TextKey, categories: string[]][] = [
  ['driver_room', roomy],
  ['maid_room', roomy],
  ['swimming_pool', villas],
  ['fire_chimney', restHouses],
  ['elevator', [...roomy, 'cat_36', 'cat_37', 'cat_35', 'cat_1', 'cat_2']],
  ['basement', villas],
  ['outSideStairs', villas],
  ['air_conditioning', roomy],
  ['garden', villas],
  ['car_garage', ['cat_1', 'cat_36', 'cat_37', 'cat_35', ...restHouses]],
  ['extension_room', villas],
];

/** What the advertiser of a building has answered. What was not answered has no row. */
export function specificationsOf({ categoryCode = '', moreDetails = {} }: Campaign): Specification[] {
  const answer = (key: TextKey, written = (value: string) => value): Specification[] => {
    const value = moreDetails[key] ?? '';
    return value === '' ? [] : [{ label: key, value: written(`${value}`) }];
  };
  const tick = (key: TextKey): Specification[] => (moreDetails[key] ? [{ label: key, value: true }] : []);
  const asked = features.filter(([, categories]) => categories.includes(categoryCode));
  return [
    ...answer('bedrooms'),
    ...answer('living_rooms'),
    ...answer('kitchens'),
    ...answer('bathrooms'),
    ...answer('street_wide', (width) => `${width} ${tr('meter_short')}`),
    ...answer('floor_no'),
    ...(moreDetails.new_building
      ? tick('new_building')
      : answer('building_age', (age) => (age === '0' ? tr('new') : `${age} ${tr('year')}`))),
    ...asked.flatMap(([key]) => tick(key)),
  ];
}
