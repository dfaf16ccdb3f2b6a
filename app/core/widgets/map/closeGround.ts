// At high zoom levels the base map is only a plain colour. This module draws a grid on it, so that the user can see the
// map move, and repeats the name of the district.

import type { Feature, Position } from 'geojson';
import type { GeoJSONSource, Map as GroundMap, LngLatBounds } from 'maplibre-gl';

const sourceName = 'grid';
const metresPerDegree = 111_320;
/** `step` is the distance between lines in metres, `from` the lowest MapLibre zoom at which they are drawn. */
const grids = [
  { step: 100, from: 15 },
  { step: 20, from: 16.5 },
  { step: 4, from: 19 },
] as const;

/**
 * Redraws the grid whenever the map comes to rest. Third-party map styles with streets have no `grid` source and do not
 * need one.
 */
export function drawCloseGround(map: GroundMap) {
  let drawn = '';
  map.on('idle', () => {
    const view = `${map.getBounds()}`;
    const source = map.getSource<GeoJSONSource>(sourceName);
    if (!source || view === drawn) return;
    drawn = view;
    const close = map.getZoom() >= grids[0].from;
    source.setData({ type: 'FeatureCollection', features: close ? [...lines(map), ...names(map)] : [] });
  });
}

type Span = { south: number; north: number; west: number; east: number };

/** The visible area, extended on each side by `more` times its size, so that dragging does not reveal an empty edge. */
function spanOf(bounds: LngLatBounds, more: number): Span {
  const height = (bounds.getNorth() - bounds.getSouth()) * more;
  const width = (bounds.getEast() - bounds.getWest()) * more;
  return {
    south: bounds.getSouth() - height,
    north: bounds.getNorth() + height,
    west: bounds.getWest() - width,
    east: bounds.getEast() + width,
  };
}

/**
 * Converts metres to degrees of latitude (`down`) and longitude (`across`). The latitude used for `across` is rounded
 * to 0.1°, so that the grid lines do not shift with every small move of the map.
 */
function degreesOf(metres: number, { south, north }: Span) {
  const latitude = Math.round((south + north) * 5) / 10;
  const down = metres / metresPerDegree;
  return { down, across: down / Math.cos((latitude * Math.PI) / 180) };
}

/** Every integer n for which n × `step` lies between `from` and `to`. */
const stepsBetween = (from: number, to: number, step: number) =>
  Array.from({ length: Math.ceil((to - from) / step) }, (_, index) => Math.ceil(from / step) + index);

function lines(map: GroundMap): Feature[] {
  const span = spanOf(map.getBounds(), 1);
  const { south, north, west, east } = span;
  return grids
    .filter(({ from }) => map.getZoom() >= from)
    .flatMap(({ step }) => {
      const { down, across } = degreesOf(step, span);
      const isNew = (index: number) => step === grids[0].step || index % 5 !== 0;
      const line = (...coordinates: Position[]): Feature => ({
        type: 'Feature',
        geometry: { type: 'LineString', coordinates },
        properties: { step },
      });
      return [
        ...stepsBetween(south, north, down)
          .filter(isNew)
          .map((index) => line([west, index * down], [east, index * down])),
        ...stepsBetween(west, east, across)
          .filter(isNew)
          .map((index) => line([index * across, south], [index * across, north])),
      ];
    });
}

/** District names, spaced as far apart as possible while at least one is always visible. */
function names(map: GroundMap): Feature[] {
  const span = spanOf(map.getBounds(), 0);
  const { south, north, west, east } = span;
  const width = (east - west) / degreesOf(1, span).across;
  const apart = [1000, 500, 200, 100, 50, 20, 10].find((metres) => metres < width * 0.85) ?? 5;
  const { down, across } = degreesOf(apart, span);
  return stepsBetween(south, north, 2 * down).flatMap((row) =>
    stepsBetween(west, east, across).flatMap((column): Feature[] => {
      const coordinates = [column * across, row * 2 * down];
      const [district] = map.queryRenderedFeatures(map.project(coordinates as [number, number]), {
        layers: ['districts'],
      });
      return district
        ? [{ type: 'Feature', geometry: { type: 'Point', coordinates }, properties: { ...district.properties } }]
        : [];
    }),
  );
}
