import { afterEach, expect, test } from 'vitest';
import { preferences } from '#platform/preferences.ts';
import { setApplicationType } from '../data/applicationType.ts';
import { isArabic, language } from './language.ts';
import { tr } from './tr.ts';

afterEach(() => {
  setApplicationType('user');
  return language.change('ar_SA');
});

test.each([
  [undefined, 'ar_SA'],
  ['', 'ar_SA'],
  ['ar_SA', 'ar_SA'],
  ['fr_FR', 'ar_SA'],
  ['en_US', 'en_US'],
  ['en', 'en_US'],
  [5, 'ar_SA'],
])('with "%s" stored, the app starts in %s', async (stored, locale) => {
  preferences.set('user_stored_locale', stored as string);
  await language.restore();
  expect(language.locale).toBe(locale);
});

test('a language change switches texts and direction and is stored', async () => {
  await language.change('en_US');
  expect([tr('yes'), isArabic(), preferences.get('user_stored_locale')]).toEqual(['Yes', false, 'en_US']);
});

test('the provider app stores its own language', async () => {
  setApplicationType('provider');
  await language.change('en_US');
  setApplicationType('user');
  await language.restore();
  expect([language.locale, preferences.get('provider_stored_locale')]).toEqual(['ar_SA', 'en_US']);
});

test('the later of two overlapping language changes wins', async () => {
  await Promise.all([language.change('en_US'), language.change('ar_SA')]);
  expect([tr('yes'), preferences.get('user_stored_locale')]).toEqual(['نعم', 'ar_SA']);
});
