// Splits map data into vector tiles, so that a phone only loads the part that it shows.

import { GeoJSONVT } from '@maplibre/geojson-vt';
import { fromGeojsonVt } from '@maplibre/vt-pbf';
import type { Feature } from 'geojson';

/** The highest zoom for which there are tiles. Higher zooms reuse them. At zoom 0 the world is 512 pixels wide. */
export const closestTiles = 14;

type Layer = {
  features: Feature[];
  /** Whether a feature is included at a zoom. Default: at all zooms. */
  isAt?(zoom: number, properties: Record<string, unknown>): boolean;
  /** Maximum error of simplified lines. A tile is 4096 units wide. */
  tolerance?: number;
};

export type TileEncoder = (zoom: number, x: number, y: number) => Uint8Array;

/** Returns a function that creates single tiles. A tile without features is empty. */
export function createTileEncoder<Name extends string>(layers: Record<Name, Layer>): TileEncoder {
  const indexedLayers = Object.entries<Layer>(layers).map(([name, { features, isAt = () => true, tolerance }]) => {
    const index = new GeoJSONVT(
      { type: 'FeatureCollection', features },
      { maxZoom: closestTiles, buffer: 128, ...(tolerance && { tolerance }) },
    );
    return { name, index, isAt };
  });
  return (zoom, x, y) => {
    const tileLayers = indexedLayers.map(({ name, index, isAt }) => {
      const features = index.getTile(zoom, x, y)?.features ?? [];
      return [name, { features: features.filter(({ tags }) => isAt(zoom, tags ?? {})) }] as const;
    });
    const nonEmptyLayers = Object.fromEntries(tileLayers.filter(([, { features }]) => features.length > 0));
    return fromGeojsonVt(nonEmptyLayers, { version: 2, extent: 4096 });
  };
}
