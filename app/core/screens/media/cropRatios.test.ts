import { expect, test } from 'vitest';
import { largestArea, ratioValue } from './cropRatios.ts';

const upright = { width: 600, height: 800 };
const lying = { width: 1600, height: 900 };

test.each([
  ['original', upright, { x: 0, y: 0, width: 1, height: 1 }],
  ['1:1', upright, { x: 0, y: 0.125, width: 1, height: 0.75 }],
  ['3:2', upright, { x: 0, y: 0.25, width: 1, height: 0.5 }],
  ['16:9', lying, { x: 0, y: 0, width: 1, height: 1 }],
  ['4:3', lying, { x: 0.125, y: 0, width: 0.75, height: 1 }],
] as const)('the %s crop of a photo of %o is the largest centered area', (ratio, photo, area) => {
  expect(largestArea(ratioValue(ratio, photo) as number, photo)).toEqual(area);
});
