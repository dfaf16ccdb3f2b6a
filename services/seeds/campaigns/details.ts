// The details that advertisers enter for classic categories, which have no form.

import type { StoredMap } from '#wire/values.ts';
import { sides } from '../buildingSides.ts';
import type { SeededRandom } from '../SeededRandom.ts';
import { type Feature, features, type Kind } from './kinds.ts';

export type Details = {
  bedrooms: number;
  livingRooms: number;
  bathrooms: number;
  kitchens: number;
  streetWidth: number;
  side: (typeof sides)[number];
  /** Age of the building in years; 0 for a new one. */
  age: number;
  floor: number | undefined;
  features: Feature[];
  networks: string[];
};

export function detailsOf(kind: Kind, area: number, random: SeededRandom, { hasPool }: { hasPool: boolean }): Details {
  const { bedrooms: [fewest, most] = [0, 0], features = [], hasFloor, isOnMainStreet } = kind;
  // A larger property has more rooms, with some variation.
  const size = (area - kind.area[0]) / (kind.area[1] - kind.area[0]) + random.between(-0.25, 0.25);
  const rooms = Math.round(fewest + Math.min(1, Math.max(0, size)) * (most - fewest));
  const isNew = random.chance(0.45);
  const equipment = new Set(random.sample(features, random.integer(1, Math.max(1, features.length - 2))));
  if (hasPool) equipment.add('swimming_pool');
  return {
    bedrooms: rooms,
    livingRooms: kind.look === 'studio' ? 0 : rooms && random.integer(1, rooms > 3 ? 3 : 1),
    bathrooms: rooms && Math.max(1, rooms - random.integer(0, 1)),
    kitchens: rooms && (rooms > 5 ? 2 : 1),
    streetWidth: random.pick(isOnMainStreet ? [30, 36, 40] : [12, 15, 15, 18, 20, 20, 25, 30, 36]),
    side: random.pick(sides),
    age: isNew ? 0 : random.integer(1, 18),
    floor: hasFloor ? random.integer(0, 2) : undefined,
    features: [...equipment],
    networks: random.sample(['stc', 'mobily', 'zain'], random.integer(1, 3)),
  };
}

/** Returns the details as the app stores them, including keys that do not apply to the property. */
export function storedDetails(details: Details, rent: Kind['rent']): StoredMap {
  return {
    coverage: details.networks,
    living_rooms: details.livingRooms,
    bathrooms: details.bathrooms,
    bedrooms: details.bedrooms,
    kitchens: details.kitchens,
    street_wide: details.streetWidth,
    new_building: details.age === 0,
    building_age: details.age,
    other_features: '',
    hall_staircase: false,
    ...Object.fromEntries(features.map((feature) => [feature, details.features.includes(feature)])),
    floor_no: details.floor === undefined ? null : `${details.floor}`,
    leasing: rent ?? null,
    building_side_code: details.side.code,
  };
}
