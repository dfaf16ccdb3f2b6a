// The streets, parks and waters of the capital with their exact shapes. The roads in `places.ts` are only approximate.

import type { Feature, FeatureCollection, Position } from 'geojson';
import { geoFile } from './places.ts';
import { createTileEncoder } from './tiles.ts';

type StreetClass = 'highway' | 'main' | 'street' | 'lane' | 'ramp' | 'green' | 'water';

/** The lowest zoom at which each kind is included. Small streets are only included at high zooms. */
export const streetsFrom: Record<StreetClass, number> = {
  highway: 10,
  main: 10,
  green: 10,
  water: 10,
  street: 12,
  lane: 13,
  ramp: 13,
};

/** The area for which the streets are known: west, south, east, north. */
const coveredArea = [46.4, 24.49, 47, 24.98] as const;

/** Whether a line lies completely in the area for which the streets are known. */
export const hasStreets = (line: Position[]) =>
  line.every(
    ([x = 0, y = 0]) => x >= coveredArea[0] && y >= coveredArea[1] && x <= coveredArea[2] && y <= coveredArea[3],
  );

export function readStreets(): Feature[] {
  const { features } = JSON.parse(geoFile('riyadh-streets.geojson').toString()) as FeatureCollection;
  for (const { properties } of features) {
    // These are names of a bus line and not of the street.
    if (/^BRT/.test(properties?.name_ar)) delete properties?.name_ar;
  }
  return features;
}

export function createStreetsEncoder() {
  const features = readStreets();
  return createTileEncoder({
    streets: { features, isAt: (zoom, way) => streetsFrom[way.class as StreetClass] <= zoom },
  });
}
