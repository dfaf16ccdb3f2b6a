// What the categories without a form of their own ask of a building, in the order of the page, and what an advertisement
// tells of it then.

import type { TextKey } from '#core/localization/texts/keys.ts';
import { tr } from '#core/localization/tr.ts';
import { Campaign } from '#core/models/Campaign.ts';
import type { StoredMap } from '#wire/values.ts';

type Choice = { kind: 'floor' | 'leasing' };
/** In place of 0, and after the number. */
type Counter = { kind: 'counter'; zero?: TextKey; unit?: TextKey };
type Switch = { kind: 'switch' };

export type Feature = (Choice | Counter | Switch) & {
  /** The answer's key in `moreDetails`. */
  key: string;
  label: TextKey;
  /** Where people read of it, if it is another one there. */
  labelInReading?: TextKey;
  categories: ReadonlySet<string>;
  /** Other categories whose advertisements can hold it too. */
  alsoHeldBy?: ReadonlySet<string>;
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
  { key: 'bedrooms', label: 'rooms', labelInReading: 'bedrooms', kind: 'counter', categories: roomy },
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
  {
    key: 'car_garage',
    label: 'car_garage',
    kind: 'switch',
    categories: categories(7, 10, 26, 27, 36, 37),
    alsoHeldBy: categories(1, 35),
  },
];

export const featuresOf = ({ categoryCode = '' }: Campaign): Feature[] =>
  features.filter((feature) => feature.categories.has(categoryCode));

const inOrderOfReading = [
  'leasing',
  'floor_no',
  'bedrooms',
  'living_rooms',
  'kitchens',
  'bathrooms',
  'street_wide',
  'building_age',
  'driver_room',
  'hasFurniture',
  'maid_room',
  'swimming_pool',
  'fire_chimney',
  'elevator',
  'basement',
  'outSideStairs',
  'air_conditioning',
  'garden',
  'car_garage',
  'extension_room',
];

/** What an advertisement can tell of its building. */
export function heldFeaturesOf({ categoryCode = '' }: Campaign): Feature[] {
  const held = features.filter((one) => one.categories.has(categoryCode) || one.alsoHeldBy?.has(categoryCode));
  return inOrderOfReading.flatMap((key) => held.filter((feature) => feature.key === key));
}

const pricedByMetre = categories(3, 14);
const forFamilies = categories(1, 35);

/** The price of a square metre in the district. */
export const asksForDistrictPrice = ({ categoryCode = '' }: Campaign) => pricedByMetre.has(categoryCode);

/** Whether single people or families are to live there. */
export const asksForHousingType = ({ categoryCode = '' }: Campaign) => forFamilies.has(categoryCode);

/** What the fixed steps store of a building that nothing was said of. */
export function emptyAnswers(): StoredMap {
  const empty = { counter: 0, switch: false, floor: null, leasing: null };
  return {
    ...Object.fromEntries(features.map(({ key, kind }) => [key, empty[kind]])),
    coverage: [],
    other_features: '',
    hall_staircase: false,
    building_side_code: null,
  };
}

/** What only the fixed steps ask for; a form has fields of its own. */
const askedInSteps = [
  'area',
  'price',
  'districtPrice',
  'publisherName',
  'licenceId',
  'plannedNum',
  'phoneNumber',
  'description',
  'rights',
  'info',
  'isRestrictions',
  'codeMatching',
  'campaignRelationShip',
  'campaignOwnership',
  'moreDetails',
] as const satisfies (keyof Campaign)[];

/**
 * For what is stored or shown of an advertisement: answers from before its category was changed count as never given. The
 * record that people fill in keeps them, for whoever changes it back.
 */
export function clearUnasked(draft: Campaign): void {
  if (draft.isNew) {
    const blank = new Campaign();
    for (const name of askedInSteps) Object.assign(draft, { [name]: blank[name] });
    return;
  }
  if (!asksForDistrictPrice(draft)) draft.districtPrice = undefined;
  if (!asksForHousingType(draft)) draft.campaignRelationShip = undefined;
  const asked = featuresOf(draft);
  const empty = emptyAnswers();
  const unasked = features.filter((feature) => !asked.includes(feature));
  draft.moreDetails = {
    ...draft.moreDetails,
    ...Object.fromEntries(unasked.map(({ key }) => [key, empty[key] ?? null])),
  };
}

/** A floor or a leasing period as people read it. */
export function featureText({ kind }: Feature, answer: string): string {
  if (kind !== 'floor') return tr(answer);
  return answer === '0' ? tr('ground') : answer === '1' ? tr('upstairs') : answer;
}
