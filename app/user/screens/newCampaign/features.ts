// What the categories without a form of their own ask of a building, in the order of the page.

import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';

type Choice = { kind: 'floor' | 'leasing' };
/** In place of 0, and after the number. */
type Counter = { kind: 'counter'; zero?: TextKey; unit?: TextKey };
type Switch = { kind: 'switch' };

export type Feature = (Choice | Counter | Switch) & {
  /** The answer's key in `moreDetails`. */
  key: string;
  label: TextKey;
  categories: ReadonlySet<string>;
};

const categories = (...numbers: number[]): ReadonlySet<string> => new Set(numbers.map((number) => `cat_${number}`));

const roomy = categories(1, 2, 4, 10, 15, 16, 26, 27, 33, 35, 36, 37);
const aged = categories(1, 2, 4, 7, 10, 15, 16, 26, 27, 33, 35, 36, 37);
const villas = categories(4, 15);
const restHouses = categories(7, 10, 26, 27);
const large = categories(4, 7, 10, 15, 26, 27);

export const features: readonly Feature[] = [
  { key: 'floor_no', label: 'floor_no', kind: 'floor', categories: categories(1, 2, 35) },
  { key: 'leasing', label: 'leasing', kind: 'leasing', categories: categories(1, 4, 11, 16, 26, 34, 35) },
  { key: 'living_rooms', label: 'living_rooms', kind: 'counter', categories: roomy },
  { key: 'bathrooms', label: 'bathrooms', kind: 'counter', categories: roomy },
  { key: 'bedrooms', label: 'rooms', kind: 'counter', categories: roomy },
  { key: 'kitchens', label: 'kitchens', kind: 'counter', categories: roomy },
  { key: 'street_wide', label: 'street_wide', kind: 'counter', unit: 'meter', categories: roomy },
  { key: 'new_building', label: 'new_building', kind: 'switch', categories: aged },
  { key: 'building_age', label: 'building_age', kind: 'counter', zero: 'less_than_year', categories: aged },
  { key: 'driver_room', label: 'driver_room', kind: 'switch', categories: large },
  { key: 'hasFurniture', label: 'There is furniture', kind: 'switch', categories: categories(1, 2, 35, 36, 37) },
  { key: 'maid_room', label: 'maid_room', kind: 'switch', categories: large },
  { key: 'swimming_pool', label: 'swimming_pool', kind: 'switch', categories: villas },
  { key: 'garden', label: 'garden', kind: 'switch', categories: villas },
  { key: 'extension_room', label: 'extension_room', kind: 'switch', categories: villas },
  {
    key: 'elevator',
    label: 'elevator',
    kind: 'switch',
    categories: categories(1, 2, 4, 7, 10, 15, 26, 27, 35, 36, 37),
  },
  { key: 'basement', label: 'basement', kind: 'switch', categories: villas },
  { key: 'outSideStairs', label: 'outSideStairs', kind: 'switch', categories: villas },
  { key: 'air_conditioning', label: 'air_conditioning', kind: 'switch', categories: large },
  { key: 'fire_chimney', label: 'fire_chimney', kind: 'switch', categories: restHouses },
  { key: 'car_garage', label: 'car_garage', kind: 'switch', categories: categories(7, 10, 26, 27, 36, 37) },
];

export const featuresOf = ({ categoryCode = '' }: Campaign): Feature[] =>
  features.filter((feature) => feature.categories.has(categoryCode));

const pricedByMetre = categories(3, 14);
const forFamilies = categories(1, 35);

/** The price of a square metre in the district. */
export const asksForDistrictPrice = ({ categoryCode = '' }: Campaign) => pricedByMetre.has(categoryCode);

/** Whether single people or families are to live there. */
export const asksForHousingType = ({ categoryCode = '' }: Campaign) => forFamilies.has(categoryCode);

/** Takes the answers out that an advertisement's category does not ask for. */
export function clearUnasked(campaign: Campaign): void {
  if (!asksForDistrictPrice(campaign)) campaign.districtPrice = undefined;
  if (!asksForHousingType(campaign)) campaign.campaignRelationShip = undefined;
  const asked = featuresOf(campaign);
  const moreDetails = { ...campaign.moreDetails };
  for (const feature of features) if (!asked.includes(feature)) delete moreDetails[feature.key];
  if (campaign.moreDetails) campaign.moreDetails = moreDetails;
}

/** A floor or a leasing period as people read it. */
export function featureText({ kind }: Feature, answer: string): string {
  if (kind !== 'floor') return tr(answer);
  return answer === '0' ? tr('ground') : answer === '1' ? tr('upstairs') : answer;
}
