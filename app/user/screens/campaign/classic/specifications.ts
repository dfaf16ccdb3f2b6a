import { lasting } from '#core/localization/dates.ts';
import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { heldFeaturesOf } from '../../newCampaign/features.ts';

export type Specification = {
  label: TextKey;
  /** True is a tick. */
  value: string | true;
};

/** What the advertiser of a building has answered. What was not answered has no row. */
export function specificationsOf(campaign: Campaign): Specification[] {
  const { moreDetails = {} } = campaign;
  const answer = (key: TextKey, written = (value: string) => value): Specification[] => {
    const value = moreDetails[key] ?? '';
    return value === '' ? [] : [{ label: key, value: written(`${value}`) }];
  };
  const tick = (key: TextKey): Specification[] => (moreDetails[key] ? [{ label: key, value: true }] : []);
  const switches = heldFeaturesOf(campaign).filter(({ key, kind }) => kind === 'switch' && key !== 'hasFurniture');
  return [
    ...answer('bedrooms'),
    ...answer('living_rooms'),
    ...answer('kitchens'),
    ...answer('bathrooms'),
    ...answer('street_wide', (width) => `${width} ${tr('meter_short')}`),
    ...answer('floor_no'),
    ...(moreDetails.new_building
      ? tick('new_building')
      : answer('building_age', (age) => (age === '0' ? tr('new') : lasting(age, 'year')))),
    ...switches.flatMap(({ label }) => tick(label)),
  ];
}
