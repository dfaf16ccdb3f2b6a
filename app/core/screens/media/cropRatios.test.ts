/*
 * Checks that crop areas are centered and measured as fractions of the photo's sides.
 */
import { expect, test } from 'vitest';
import { largestArea, ratioValue } from './cropRatios.ts';

const portrait = { width: 600, height: 800 };
const landscape = { width: 1600, height: 900 };

// For 3:2 in the portrait photo, the height is 600 / 1.5 / 800 = 0.5, which leaves (1 - 0.5) / 2 =
// 0.25 above.
test.each([
  ['original', portrait, { x: 0, y: 0, width: 1, height: 1 }],
  ['1:1', portrait, { x: 0, y: 0.125, width: 1, height: 0.75 }],
  ['3:2', portrait, { x: 0, y: 0.25, width: 1, height: 0.5 }],
  ['16:9', landscape, { x: 0, y: 0, width: 1, height: 1 }],
  ['4:3', landscape, { x: 0.125, y: 0, width: 0.75, height: 1 }],
] as const)('the %s crop of a photo of %o is the largest centered area', (ratio, photo, area) => {
  expect(largestArea(ratioValue(ratio, photo) as number, photo)).toEqual(area);
});
