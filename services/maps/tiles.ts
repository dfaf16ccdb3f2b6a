// Splits map data into vector tiles, so that a phone only loads the part that it shows.

import { GeoJSONVT } from '@maplibre/geojson-vt';
import { fromGeojsonVt } from '@maplibre/vt-pbf';
import type { Feature } from 'geojson';

/** The highest zoom with its own tiles. At higher zooms, the map magnifies these tiles. */
export const maxTileZoom = 14;

type Layer = {
  features: Feature[];
  /** Whether a feature is included at this zoom. By default, it is included at all zooms. */
  isAt?(zoom: number, properties: Record<string, unknown>): boolean;
  /** Maximum error of simplified lines. The unit is 1/4096 of the width of a tile. */
  tolerance?: number;
};

export type TileEncoder = (zoom: number, x: number, y: number) => Uint8Array;

export function createTileEncoder<Name extends string>(layers: Record<Name, Layer>): TileEncoder {
  const indexedLayers = Object.entries<Layer>(layers).map(([name, { features, isAt = () => true, tolerance }]) => {
    const index = new GeoJSONVT(
      { type: 'FeatureCollection', features },
      { maxZoom: maxTileZoom, buffer: 128, ...(tolerance && { tolerance }) },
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
