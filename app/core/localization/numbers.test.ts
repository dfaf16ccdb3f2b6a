import { expect, test } from 'vitest';
import { getEnglishNumbersFromArabic, groupCardNumber, groupThousands, onlyDigits, type Typed } from './numbers.ts';

test('Arabic-Indic digits become Latin ones, all else stays', () => {
  expect(getEnglishNumbersFromArabic('٠١٢٣٤٥٦٧٨٩')).toBe('0123456789');
  expect(getEnglishNumbersFromArabic('شقة ٣، 12 م۲')).toBe('شقة 3، 12 م۲');
  expect(getEnglishNumbersFromArabic(undefined)).toBe('');
});

// "|" is the caret.
const typedAs = (text: string): Typed => ({ text: text.replace('|', ''), caret: text.indexOf('|') });
const shownAs = ({ text, caret }: Typed) => `${text.slice(0, caret)}|${text.slice(caret)}`;

test.each([
  ['', '1|', '1|'],
  ['12', '123|', '123|'],
  ['123', '1234|', '1,234|'],
  ['1,234', '1,2345|', '12,345|'],
  ['123,456', '123,4567|', '1,234,567|'],
  ['1,234', '1,23|', '123|'],
  ['1,234', '1,9|234', '19,|234'],
  ['1,234', '1|234', '1|234'],
  ['1,234', '1,234,|', '1,234,|'],
  ['1,234,', '1,234|', '123|'],
  ['1,234', '|', '|'],
  ['1,234', '|234', '|234'],
  ['1,250.5', '12|250.5', '12,|250.5'],
])('after "%s", typing "%s" shows "%s"', (before, typed, shown) => {
  expect(shownAs(groupThousands(before, typedAs(typed)))).toBe(shown);
});

test.each([
  ['12a|3', '12|3'],
  ['+966 5|0', '9665|0'],
  ['-|', '|'],
  ['12.5|', '125|'],
])('where only digits count, typing "%s" shows "%s"', (typed, shown) => {
  expect(shownAs(onlyDigits(typedAs(typed)))).toBe(shown);
});

test.each([
  ['+966 5|0', '+9665|0'],
  ['05+|1', '05|1'],
  ['|+', '|+'],
])('where a phone number counts, typing "%s" shows "%s"', (typed, shown) => {
  expect(shownAs(onlyDigits(typedAs(typed), { plus: true }))).toBe(shown);
});

test.each([
  ['12.|', '12.|'],
  ['12٫5|', '12.5|'],
  ['1.2.|5', '1.2|5'],
  ['1,2|50.5 m', '12|50.5'],
])('where numbers can have decimals, typing "%s" shows "%s"', (typed, shown) => {
  expect(shownAs(onlyDigits(typedAs(typed), { decimals: true }))).toBe(shown);
});

test.each([
  ['4242|', '4242|'],
  ['42424|', '4242-4|'],
  ['4242-4242-4|', '4242-4242-4|'],
  ['4242-94|242-4', '4242-94|24-24'],
  ['4242|4242', '4242|-4242'],
  ['|', '|'],
])('a card number typed as "%s" shows "%s"', (typed, shown) => {
  expect(shownAs(groupCardNumber(typedAs(typed)))).toBe(shown);
});
