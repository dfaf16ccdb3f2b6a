import { expect, test } from 'vitest';
import { GeoPoint } from '#wire/values.ts';
import { boundsOf, cameraForBounds } from './camera.ts';
import { country } from './regions.ts';

const mapSize = { clientWidth: 390, clientHeight: 700 };
const riyadh = { target: new GeoPoint(24.8767729, 46.6691357), zoom: 10.03 };

test('boundsOf and cameraForBounds calculate the visible area and the camera from the size of the map', () => {
  const { southWest, northEast } = boundsOf(riyadh, mapSize);
  // At zoom 0 the world is 256 CSS pixels wide.
  expect(northEast.longitude - southWest.longitude).toBeCloseTo((390 / (256 * 2 ** 10.03)) * 360);
  expect((northEast.latitude + southWest.latitude) / 2).toBeCloseTo(24.877, 2);

  const noPadding = { top: 0, bottom: 0, left: 0, right: 0 };
  const restored = cameraForBounds({ southWest, northEast }, mapSize, noPadding);
  expect([restored.target.latitude, restored.zoom]).toEqual([expect.closeTo(24.8767729), expect.closeTo(10.03)]);

  const panels = { top: 200, bottom: 80, left: 0, right: 0 };
  const camera = cameraForBounds({ southWest, northEast }, mapSize, panels);
  const shown = boundsOf(camera, mapSize);
  const covered =
    (northEast.latitude - shown.northEast.latitude) / (shown.southWest.latitude - shown.northEast.latitude);
  expect(covered).toBeCloseTo(200 / 700, 2);
});

test('cameraForBounds shows the centre of bounds that do not fit between the panels of a landscape map', () => {
  const landscape = { clientWidth: 430, clientHeight: 158 };
  const camera = cameraForBounds(country, landscape, { top: 200, bottom: 75, left: 85, right: 85 });
  const { southWest, northEast } = boundsOf(camera, landscape);
  const middle = (country.southWest.latitude + country.northEast.latitude) / 2;
  const height = (middle - southWest.latitude) / (northEast.latitude - southWest.latitude);
  expect(height).toBeGreaterThan(0.1);
  expect(height).toBeLessThan(0.3);
});
