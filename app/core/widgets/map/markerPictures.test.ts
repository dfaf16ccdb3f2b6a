import { expect, test } from 'vitest';
import { AppColors } from '../../theme/AppColors.ts';
import type { MarkerPicture } from './mapTypes.ts';
import { campaignMarkerBitmap, cityMarkerBitmap } from './markerPictures.ts';

/** Font size in pixels of the design. */
function fontSizeOf({ draw }: MarkerPicture): number {
  const set: { font?: string } = {};
  draw(new Proxy(set, { get: () => () => {} }) as CanvasRenderingContext2D);
  return Number(/([\d.]+)px/.exec(set.font ?? '')?.[1]);
}

test.each([
  ['1.2 M', 28],
  ['12345678', 28],
  ['123456789', 22.4],
  ['12345678901', 22.4],
  ['123456789012', 16.8],
])('campaignMarkerBitmap writes the price %s at font size %d', (price, size) => {
  expect(fontSizeOf(campaignMarkerBitmap(AppColors.title, price, 'white'))).toBe(size);
});

test('cityMarkerBitmap uses a smaller font for a name with two lines', () => {
  const sizes = ['الرياض', 'المدينة\nالمنورة'].map((name) =>
    fontSizeOf(cityMarkerBitmap(AppColors.title, 1.2, name, 'white')),
  );
  expect(sizes).toEqual([42, 20]);
});

test.each([
  [AppColors.special, 50],
  [AppColors.specialSeen, 50],
  ['#f8cb4f', 48],
  [AppColors.title, 48],
])('a price bubble of the colour %s is %i CSS pixels wide', (fill, width) => {
  const { width: drawn, height } = campaignMarkerBitmap(fill, '1.2 M', 'white');
  expect([drawn, height]).toEqual([width, expect.closeTo(44.8)]);
});
