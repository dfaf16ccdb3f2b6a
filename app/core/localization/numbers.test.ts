import { expect, test } from 'vitest';
import { getEnglishNumbersFromArabic, numberIn } from './numbers.ts';

test('Arabic-Indic digits become Latin ones, all else stays', () => {
  expect(getEnglishNumbersFromArabic('٠١٢٣٤٥٦٧٨٩')).toBe('0123456789');
  expect(getEnglishNumbersFromArabic('شقة ٣، 12 م۲')).toBe('شقة 3، 12 م۲');
  expect(getEnglishNumbersFromArabic(undefined)).toBe('');
});

test.each([
  ['1,250,000.5', 1_250_000.5],
  [' ١٥٠ ', 150],
  ['0', 0],
  ['', undefined],
  ['as agreed', undefined],
])('the number in "%s" is %s', (text, number) => expect(numberIn(text)).toBe(number));
