import type { FeatureCollection, Point } from 'geojson';
import type { Map as MapLibreMap } from 'maplibre-gl';
import { expect, test } from 'vitest';
import { drawGrid } from './drawGrid.ts';

/** Draws the grid on a fake map of the given size in metres, and returns the positions of the labels. */
function drawLabels({ south, west, width, height }: Record<'south' | 'west' | 'width' | 'height', number>) {
  const north = south + height / 111_320;
  const east = west + width / 111_320 / Math.cos((south * Math.PI) / 180);
  let drawn: FeatureCollection | undefined;
  const map = {
    on: (_: string, draw: () => void) => draw(),
    getZoom: () => 16,
    getBounds: () => ({
      getSouth: () => south,
      getNorth: () => north,
      getWest: () => west,
      getEast: () => east,
    }),
    getSource: () => ({
      setData: (data: FeatureCollection) => {
        drawn = data;
      },
    }),
    project: () => undefined,
    queryRenderedFeatures: () => [{ properties: { name_ar: 'النرجس' } }],
  };
  drawGrid(map as unknown as MapLibreMap);
  const labels = drawn?.features.filter(({ properties }) => properties?.name_ar) ?? [];
  return labels
    .map(({ geometry }) => (geometry as Point).coordinates as [number, number])
    .filter(([longitude, latitude]) => longitude < east && latitude < north);
}

test.each([
  ['wide', 390, 155],
  ['square', 390, 390],
  ['high', 390, 800],
])('a %s map always shows the name of its district, but not too often', (_, width, height) => {
  const counts = Array.from({ length: 200 }, (_, n) => {
    // The map moves and zooms in with each step.
    const scale = 1.6 / 1.01 ** n;
    const corner = { south: 24.7 + n * 0.000_37, west: 46.6 + n * 0.000_53 };
    return drawLabels({ ...corner, width: width * scale, height: height * scale }).length;
  });
  expect(Math.min(...counts)).toBeGreaterThan(0);
  expect(Math.max(...counts)).toBeLessThanOrEqual(9);
});
