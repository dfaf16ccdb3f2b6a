// The streets, parks and waters of Riyadh with their exact shapes. The roads in `places.ts` are only approximate.

import type { Feature, FeatureCollection, Position } from 'geojson';
import { geoFile } from './places.ts';
import { createTileEncoder } from './tiles.ts';

type StreetClass = 'highway' | 'main' | 'street' | 'lane' | 'ramp' | 'green' | 'water';

/** The lowest zoom at which the tiles contain each class. */
export const minStreetZoom: Record<StreetClass, number> = {
  highway: 10,
  main: 10,
  green: 10,
  water: 10,
  street: 12,
  lane: 13,
  ramp: 13,
};

/** The area for which the exact streets are known: west, south, east, north. */
const coveredArea = [46.4, 24.49, 47, 24.98] as const;

/** Whether the exact streets are known along the whole line. */
export const hasStreets = (line: Position[]) =>
  line.every(
    ([x = 0, y = 0]) => x >= coveredArea[0] && y >= coveredArea[1] && x <= coveredArea[2] && y <= coveredArea[3],
  );

export function readStreets(): Feature[] {
  const { features } = JSON.parse(geoFile('riyadh-streets.geojson').toString()) as FeatureCollection;
  for (const { properties } of features) {
    // Names that begin with "BRT" are those of bus lines, and not of streets.
    if (/^BRT/.test(properties?.name_ar)) delete properties?.name_ar;
  }
  return features;
}

export function createStreetsEncoder() {
  const features = readStreets();
  return createTileEncoder({
    streets: { features, isAt: (zoom, way) => minStreetZoom[way.class as StreetClass] <= zoom },
  });
}
