import { expect, test } from 'vitest';
import { language } from '#core/localization/language.ts';
import { Campaign } from '#core/models/Campaign.ts';
import { getMarkerPriceText, markerColor, markerZIndex } from './campaignMarkers.ts';

const kinds = {
  'without a type': {},
  normal: { campaignType: 'normal' },
  'of the platform': { isQeshOffer: true },
  special: { campaignType: 'special' },
  'special of the platform': { campaignType: 'special', isQeshOffer: true },
} as const;

test.each([
  ['without a type', '#1e4488', '#8ba0bb', 0],
  ['normal', '#1e4488', '#8ba0bb', 0],
  ['of the platform', '#f8cb4e', '#f8cb4e', 0],
  ['special', '#f8cb4e', '#fbe29c', 100],
  ['special of the platform', '#f8cb4e', '#fbe29c', 100],
] as const)('marker of type "%s": %s, seen %s, z-index %i; selected: green, on top', (kind, color, seen, order) => {
  const campaign = new Campaign(kinds[kind]);
  expect(markerColor(campaign)).toBe(color);
  expect(markerColor(campaign, { isSeen: true })).toBe(seen);
  expect(markerColor(campaign, { isSeen: true, isSelected: true })).toBe('#7ac04e');
  expect(markerZIndex(campaign)).toBe(order);
  expect(markerZIndex(campaign, { isSelected: true })).toBeGreaterThan(101);
});

test.each([
  [undefined, '0.0 SAR', '0.0 ر.س'],
  [999, '999.0 SAR', '999.0 ر.س'],
  [1000, '1.0 K', '1.0 ألف'],
  [999_949, '999.9 K', '999.9 ألف'],
  [999_999, '1.0 M', '1.0 مليون'],
  [1_450_000, '1.5 M', '1.5 مليون'],
])('a price of %s is shown as %s in English and %s in Arabic', async (price, english, arabic) => {
  await language.change('en_US');
  expect(getMarkerPriceText(price)).toBe(english);
  await language.change('ar_SA');
  expect(getMarkerPriceText(price)).toBe(arabic);
});
