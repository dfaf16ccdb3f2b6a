import { afterAll, beforeAll, expect, test } from 'vitest';
import { language } from '../localization/language.ts';
import { Commission } from '../models/Commission.ts';
import { ListingCategory } from '../models/ListingCategory.ts';
import { feeTexts } from './feeTexts.ts';

beforeAll(() => language.change('en_US'));
afterAll(() => language.change('ar_SA'));

const categoryWith = (...rules: [key: string, type: string, value?: string][]) =>
  new ListingCategory({ commission: rules.map(([key, type, value]) => new Commission({ key, type, value })) });

test.each([
  ['there are no categories', [], undefined, undefined],
  ['a category has no fees', [new ListingCategory({})], undefined, undefined],
  [
    'sales have a percentage and rentals a fixed fee',
    [categoryWith(['sales', 'percentage', '2.5'], ['yearly', 'fixed', '500'])],
    '2.5 % ',
    '500 SAR ',
  ],
  [
    'sales have a fixed fee and rentals a percentage',
    [categoryWith(['sales', 'fixed', '900'], ['yearly', 'percentage', '3'])],
    '900 SAR ',
    '3 % ',
  ],
  [
    'the kinds of the fees are unknown',
    [categoryWith(['sales', 'flat', '900'], ['yearly', 'part', '3'])],
    '900 SAR ',
    '3 % ',
  ],
  [
    'the categories have different fees',
    [
      categoryWith(['sales', 'percentage', '2']),
      categoryWith(['sales', 'percentage', '3'], ['daily', 'fixed', '7']),
      categoryWith(['sales', 'fixed']),
    ],
    '3 % ',
    undefined,
  ],
])('the fees when %s', (_, categories, selling, rental) => {
  expect(feeTexts(categories)).toEqual({ selling, rental });
});
