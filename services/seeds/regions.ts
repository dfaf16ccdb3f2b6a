import { GeoPoint } from '#wire/values.ts';
import { regions as allRegions, cities, type Point } from '../maps/places.ts';
import type { Seed } from './Seed.ts';

const stored = ([latitude, longitude]: Point) => new GeoPoint(latitude, longitude);

/**
 * Where the map shows the name of each region, by region number. The names do not overlap on a map of the whole
 * country.
 */
const namePlaces: Record<number, Point> = {
  1: [23.4, 46.4],
  2: [22.4, 40.6],
  3: [24.9, 38.7],
  4: [25.8, 44.1],
  5: [22.4, 50.4],
  6: [18.6, 42.7],
  7: [27.5, 36.9],
  8: [27.2, 40.8],
  9: [29.9, 42.9],
  10: [16.55, 42.75],
  11: [18, 46.4],
  12: [20.4, 41.4],
  13: [29.5, 38.7],
};

/** The administrative regions of the country with their boundaries. */
export const regions: Seed = {
  name: 'regions with their capitals',
  documents: async () =>
    Object.fromEntries(
      allRegions.map(({ region_id, center, boundary, capital_city_id, capital_ar, capital_en, ...region }) => [
        `regions/region${region_id}`,
        {
          ...region,
          id: `${region_id}`,
          region_id,
          // The map moves to this place to show the region. It is the capital, because the middle of most regions is
          // desert.
          center: stored(cities.find(({ city_id }) => city_id === capital_city_id)?.center ?? center),
          fake_center: stored(namePlaces[region_id] ?? center),
          boundaries: boundary.map(stored),
        },
      ]),
    ),
};
