// At high zoom levels, a map without streets is only a plain colour. This module draws a grid on it, so that the user
// can see the map move. It also repeats the name of the district all over the map, so that the name is usually visible.

import type { Feature, Position } from 'geojson';
import type { GeoJSONSource, LngLatBounds, Map as MapLibreMap } from 'maplibre-gl';

const sourceName = 'grid';
const metresPerDegree = 111_320;
/** `step` is the distance between lines in metres, `minZoom` the lowest MapLibre zoom at which they are drawn. */
const grids = [
  { step: 100, minZoom: 15 },
  { step: 20, minZoom: 16.5 },
  { step: 4, minZoom: 19 },
] as const;

/**
 * Redraws the grid whenever the map comes to rest. Third-party map styles with streets have no `grid` source and do not
 * need one.
 */
export function drawGrid(map: MapLibreMap) {
  let drawnArea = '';
  map.on('idle', () => {
    const view = `${map.getBounds()}`;
    const source = map.getSource<GeoJSONSource>(sourceName);
    if (!source || view === drawnArea) return;
    drawnArea = view;
    const isCloseUp = map.getZoom() >= grids[0].minZoom;
    source.setData({
      type: 'FeatureCollection',
      features: isCloseUp ? [...gridLines(map), ...districtLabels(map)] : [],
    });
  });
}

type Area = { south: number; north: number; west: number; east: number };

/**
 * The visible area, extended on each side by `margin` times its size, so that dragging does not reveal an empty edge.
 */
function extendedArea(bounds: LngLatBounds, margin: number): Area {
  const height = (bounds.getNorth() - bounds.getSouth()) * margin;
  const width = (bounds.getEast() - bounds.getWest()) * margin;
  return {
    south: bounds.getSouth() - height,
    north: bounds.getNorth() + height,
    west: bounds.getWest() - width,
    east: bounds.getEast() + width,
  };
}

/**
 * Converts metres to degrees. The length of a degree of longitude depends on the latitude, which is rounded to 0.1°, so
 * that the grid lines do not shift with every small move of the map.
 */
function metresToDegrees(metres: number, { south, north }: Area) {
  const latitude = Math.round((south + north) * 5) / 10;
  const latitudeDegrees = metres / metresPerDegree;
  return { latitudeDegrees, longitudeDegrees: latitudeDegrees / Math.cos((latitude * Math.PI) / 180) };
}

/** Integers n for which n × `step` lies between `from` and `to`, or just beyond `to`. */
const multiplesBetween = (from: number, to: number, step: number) =>
  Array.from({ length: Math.ceil((to - from) / step) }, (_, index) => Math.ceil(from / step) + index);

function gridLines(map: MapLibreMap): Feature[] {
  const area = extendedArea(map.getBounds(), 1);
  const { south, north, west, east } = area;
  return grids
    .filter(({ minZoom }) => map.getZoom() >= minZoom)
    .flatMap(({ step }) => {
      const { latitudeDegrees, longitudeDegrees } = metresToDegrees(step, area);
      const isNotInCoarserGrid = (index: number) => step === grids[0].step || index % 5 !== 0;
      const line = (...coordinates: Position[]): Feature => ({
        type: 'Feature',
        geometry: { type: 'LineString', coordinates },
        properties: { step },
      });
      return [
        ...multiplesBetween(south, north, latitudeDegrees)
          .filter(isNotInCoarserGrid)
          .map((index) => line([west, index * latitudeDegrees], [east, index * latitudeDegrees])),
        ...multiplesBetween(west, east, longitudeDegrees)
          .filter(isNotInCoarserGrid)
          .map((index) => line([index * longitudeDegrees, south], [index * longitudeDegrees, north])),
      ];
    });
}

/**
 * Returns the distance between two labels in degrees. It corresponds to a round number of metres and is shorter than
 * the visible area.
 */
const labelSpacing = (visibleDegrees: number, degreesPerMetre: number) =>
  degreesPerMetre *
  ([1000, 500, 200, 100, 50, 20, 10].find((metres) => metres * degreesPerMetre < visibleDegrees * 0.85) ?? 5);

/**
 * Labels with the name of the district, at regular distances, so that at least one is visible. This can fail on a
 * rotated map, because `getBounds` then also includes places outside the screen.
 */
function districtLabels(map: MapLibreMap): Feature[] {
  const area = extendedArea(map.getBounds(), 0);
  const { south, north, west, east } = area;
  const { latitudeDegrees, longitudeDegrees } = metresToDegrees(1, area);
  const rowSpacing = labelSpacing(north - south, latitudeDegrees);
  const columnSpacing = labelSpacing(east - west, longitudeDegrees);
  return multiplesBetween(south, north, rowSpacing).flatMap((row) =>
    multiplesBetween(west, east, columnSpacing).flatMap((column): Feature[] => {
      const coordinates = [column * columnSpacing, row * rowSpacing];
      const [district] = map.queryRenderedFeatures(map.project(coordinates as [number, number]), {
        layers: ['districts'],
      });
      return district
        ? [{ type: 'Feature', geometry: { type: 'Point', coordinates }, properties: { ...district.properties } }]
        : [];
    }),
  );
}
