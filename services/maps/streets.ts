// The real streets, parks and waters of the capital.

import type { Feature, FeatureCollection, Position } from 'geojson';
import { geoFile } from './places.ts';
import { cutter } from './tiles.ts';

type Way = 'highway' | 'main' | 'street' | 'lane' | 'ramp' | 'green' | 'water';

/** The first zoom at which each kind is there. Small ones come when there is room. */
export const streetsFrom: Record<Way, number> = {
  highway: 10,
  main: 10,
  green: 10,
  water: 10,
  street: 12,
  lane: 13,
  ramp: 13,
};

/** West, south, east, north. */
const area = [46.4, 24.49, 47, 24.98] as const;

/** Whether the streets are known all along a line. */
export const hasStreets = (line: Position[]) =>
  line.every(([x = 0, y = 0]) => x >= area[0] && y >= area[1] && x <= area[2] && y <= area[3]);

export function readStreets(): Feature[] {
  const { features } = JSON.parse(geoFile('riyadh-streets.geojson').toString()) as FeatureCollection;
  for (const { properties } of features) {
    // The signs of a bus line are no names of streets.
    if (/^BRT/.test(properties?.name_ar)) delete properties?.name_ar;
  }
  return features;
}

export function cutStreets() {
  const features = readStreets();
  return cutter({ streets: { features, isAt: (zoom, way) => streetsFrom[way.class as Way] <= zoom } });
}
