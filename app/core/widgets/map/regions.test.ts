import { afterEach, expect, test } from 'vitest';
import { GeoPoint } from '#wire/values.ts';
import { language } from '../../localization/language.ts';
import { Region } from '../../models/Region.ts';
import { regionMarker } from './regions.ts';

const [center, fakeCenter] = [new GeoPoint(20, 41), new GeoPoint(21, 42)];

afterEach(() => language.change('ar_SA'));

test.each([
  ['ar_SA', { nameAr: 'تبوك', nameEn: 'Tabuk' }, 'تبوك', 0.9],
  ['ar_SA', { nameAr: 'المدينة المنورة', nameEn: 'Madinah' }, 'المدينة\nالمنورة', 1.2],
  ['en_US', { nameAr: 'المدينة المنورة', nameEn: 'Madinah' }, 'Madinah', 0.9],
  ['en_US', { nameAr: 'الباحة', nameEn: 'Al Bahah' }, 'Al Bahah', 0.9],
  ['en_US', { nameAr: 'المنطقة الشرقية' }, 'المنطقة\nالشرقية', 1.2],
] as const)('regionMarker with locale %s labels %o as %j', async (locale, names, label, scale) => {
  await language.change(locale);
  const key = regionMarker(new Region({ ...names, center }), () => {})?.picture.key.split('|');
  expect([key?.[3], Number(key?.[2])]).toEqual([label, scale]);
});

test('regionMarker prefers fakeCenter to center and returns undefined without either', () => {
  const at = (places: Partial<Region>) => regionMarker(new Region(places), () => {})?.position;
  expect([at({ center, fakeCenter }), at({ center }), at({})]).toEqual([fakeCenter, center, undefined]);
});
