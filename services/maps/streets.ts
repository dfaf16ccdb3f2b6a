// The real streets, parks and waters of the capital, cut into tiles, so that a phone loads only what it looks at.

import { createHash } from 'node:crypto';
import { GeoJSONVT } from '@maplibre/geojson-vt';
import { fromGeojsonVt } from '@maplibre/vt-pbf';
import type { FeatureCollection, Position } from 'geojson';
import { geoFile } from './places.ts';

type Way = 'highway' | 'main' | 'street' | 'lane' | 'ramp' | 'green' | 'water';

/** The first zoom, in a world of 512 points, at which each kind is there. Small ones come when there is room. */
export const streetsFrom: Record<Way, number> = {
  highway: 10,
  main: 10,
  green: 10,
  water: 10,
  street: 12,
  lane: 13,
  ramp: 13,
};

/** What is closer is drawn from the tiles of this zoom. */
export const closestTiles = 14;

interface Streets {
  version: string;
  index: GeoJSONVT;
}

/** West, south, east, north. */
const area = [46.4, 24.49, 47, 24.98] as const;

/** Whether the streets are known all along a line. */
export const hasStreets = (line: Position[]) =>
  line.every(([x = 0, y = 0]) => x >= area[0] && y >= area[1] && x <= area[2] && y <= area[3]);

let streets: Streets | undefined;

function readStreets(): Streets {
  const content = geoFile('riyadh-streets.geojson');
  const ways = JSON.parse(content.toString()) as FeatureCollection;
  for (const { properties } of ways.features) {
    // The signs of a bus line are no names of streets.
    if (/^BRT/.test(properties?.name_ar)) delete properties?.name_ar;
  }
  const version = createHash('sha256').update(content).digest('hex').slice(0, 12);
  return { version, index: new GeoJSONVT(ways, { maxZoom: closestTiles, buffer: 128 }) };
}

const allStreets = () => (streets ??= readStreets());

export const streetsVersion = () => allStreets().version;

/** An empty tile lies where the data has nothing. */
export function streetTile(zoom: number, x: number, y: number): Uint8Array<ArrayBuffer> {
  const features = allStreets().index.getTile(zoom, x, y)?.features ?? [];
  const shown = features.filter(({ tags }) => streetsFrom[tags?.class as Way] <= zoom);
  return new Uint8Array(fromGeojsonVt({ streets: { features: shown } }, { version: 2, extent: 4096 }));
}
