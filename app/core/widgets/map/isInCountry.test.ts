import { expect, test } from 'vitest';
import { GeoPoint } from '#wire/values.ts';
import { isInCountry } from './isInCountry.ts';

test.each([
  ['Jeddah, at the shore', 21.5433, 39.1728, true],
  ['Khobar', 26.2794, 50.2083, true],
  ['Khafji', 28.4391, 48.4913, true],
  ['Haql', 29.2945, 34.9389, true],
  ['the Farasan islands', 16.7, 42.12, true],
  ['Dubai', 25.2048, 55.2708, false],
  ['Doha', 25.2854, 51.531, false],
  ['Manama', 26.2235, 50.5876, false],
  ['Kuwait', 29.3759, 47.9774, false],
  ['Amman', 31.9539, 35.9106, false],
  ['Aqaba', 29.5321, 35.006, false],
])('whether %s lies in the country', (_, latitude, longitude, isInside) => {
  expect(isInCountry(new GeoPoint(latitude, longitude))).toBe(isInside);
});
