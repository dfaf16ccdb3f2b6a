import { GeoPoint } from '#wire/values.ts';
import { regions as allRegions, type Point } from '../maps/places.ts';
import type { Seed } from './Seed.ts';

const stored = ([latitude, longitude]: Point) => new GeoPoint(latitude, longitude);

/** The administrative regions of the country, with their outlines. */
export const regions: Seed = {
  name: 'regions',
  documents: async () =>
    Object.fromEntries(
      allRegions.map(({ region_id, center, boundary, capital_ar, capital_en, ...region }) => [
        `regions/region${region_id}`,
        { ...region, id: `${region_id}`, region_id, center: stored(center), boundaries: boundary.map(stored) },
      ]),
    ),
};
