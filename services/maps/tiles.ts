// The ground travels in tiles, so that a phone loads only what it looks at.

import { GeoJSONVT } from '@maplibre/geojson-vt';
import { fromGeojsonVt } from '@maplibre/vt-pbf';
import type { Feature } from 'geojson';

/** What is closer is drawn from the tiles of this zoom, in a world of 512 points. */
export const closestTiles = 14;

type Layer = {
  features: Feature[];
  /** At which zooms a feature is there; always without it. */
  isAt?(zoom: number, properties: Record<string, unknown>): boolean;
  /** By how much a line may be off, in parts of a tile of 4096. */
  tolerance?: number;
};

export type Cut = (zoom: number, x: number, y: number) => Uint8Array;

/** Answers how to make each tile. An empty one lies where the layers have nothing. */
export function cutter<Name extends string>(layers: Record<Name, Layer>): Cut {
  const cut = Object.entries<Layer>(layers).map(([name, { features, isAt = () => true, tolerance }]) => {
    const index = new GeoJSONVT(
      { type: 'FeatureCollection', features },
      { maxZoom: closestTiles, buffer: 128, ...(tolerance && { tolerance }) },
    );
    return { name, index, isAt };
  });
  return (zoom, x, y) => {
    const found = cut.map(({ name, index, isAt }) => {
      const features = index.getTile(zoom, x, y)?.features ?? [];
      return [name, { features: features.filter(({ tags }) => isAt(zoom, tags ?? {})) }] as const;
    });
    const shown = Object.fromEntries(found.filter(([, { features }]) => features.length > 0));
    return fromGeojsonVt(shown, { version: 2, extent: 4096 });
  };
}
