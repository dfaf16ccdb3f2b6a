import { expect, test } from 'vitest';
import { getEnglishNumbersFromArabic } from './numbers.ts';

test('Arabic-Indic digits become Latin ones, all else stays', () => {
  expect(getEnglishNumbersFromArabic('٠١٢٣٤٥٦٧٨٩')).toBe('0123456789');
  expect(getEnglishNumbersFromArabic('شقة ٣، 12 م۲')).toBe('شقة 3، 12 م۲');
  expect(getEnglishNumbersFromArabic(undefined)).toBe('');
});
