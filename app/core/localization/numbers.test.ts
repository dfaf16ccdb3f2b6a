import { expect, test } from 'vitest';
import { getEnglishNumbersFromArabic, parseNumber } from './numbers.ts';

test('Arabic, Persian and Urdu digits are converted to Latin ones, and other characters are kept', () => {
  expect(getEnglishNumbersFromArabic('٠١٢٣٤٥٦٧٨٩')).toBe('0123456789');
  expect(getEnglishNumbersFromArabic('۰۱۲۳۴۵۶۷۸۹')).toBe('0123456789');
  expect(getEnglishNumbersFromArabic('شقة ٣، 12 م²')).toBe('شقة 3، 12 م²');
  expect(getEnglishNumbersFromArabic(undefined)).toBe('');
});

test.each([
  ['1,250,000.5', 1_250_000.5],
  [' ١٥٠ ', 150],
  ['0', 0],
  ['', undefined],
  ['as agreed', undefined],
])('the number in "%s" is %s', (text, number) => expect(parseNumber(text)).toBe(number));
