import { expect, test } from 'vitest';
import { Commission } from '../../models/Commission.ts';
import { commissionOf } from './commission.ts';

const rule = (key: string, type: string, value?: string) => new Commission({ key, type, value });
const rules = [rule('sales', 'percentage', '2.5'), rule('Monthly', 'fixed', '1,500'), rule('daily', 'share')];

test.each<[string, Parameters<typeof commissionOf>, number]>([
  ['a share of the price', [{ rentType: undefined, price: 1_200_000 }, terms(rules), '500'], 30_000],
  ['nothing of no price', [{ rentType: undefined, price: undefined }, terms(rules), '500'], 0],
  ['a fixed sum, whatever the price', [{ rentType: 'monthly', price: 20_000 }, terms(rules), '500'], 1500],
  ['a rule without a value', [{ rentType: 'daily', price: 300 }, terms(rules), '500'], 0],
  ['the flat fee without a rule', [{ rentType: 'yearly', price: 20_000 }, terms(rules), '2,500'], 2500],
  ['the price of the category without a flat fee', [{ rentType: 'yearly', price: 1 }, terms(undefined), undefined], 90],
])('%s', (_, given, commission) => {
  expect(commissionOf(...given)).toBe(commission);
});

test('a fee that is no number is none', () => {
  for (const fee of ['free', '', '-5']) {
    expect(() => commissionOf({ rentType: undefined, price: 1 }, terms([]), fee)).toThrow(TypeError);
  }
});

function terms(commission: Commission[] | undefined) {
  return { commission: commission as Commission[], categoryPrice: '90' };
}
