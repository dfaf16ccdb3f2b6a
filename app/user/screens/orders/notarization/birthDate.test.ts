import { afterEach, expect, test } from 'vitest';
import { language } from '#core/localization/language.ts';
import { birthDateText, readBirthDate } from './birthDate.ts';

afterEach(() => language.change('ar_SA'));

test.each([
  ['ar_SA', '١٤٠٥/٣/٥'],
  ['en_US', '5/3/1405'],
] as const)('in %s, writes a date of birth as %s and can read it again', async (locale, text) => {
  await language.change(locale);
  const day = { year: 1405, month: 3, day: 5 };
  expect(birthDateText(day)).toBe(text);
  expect(readBirthDate(text)).toEqual(day);
});
