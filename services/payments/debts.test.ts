import { expect, test } from 'vitest';
import { debtOf } from './debts.ts';

const movement = (commission: number | string, is_paid: boolean, n: number) => ({
  id: `${n}`,
  path: `users/one/financial_movement/${n}`,
  data: { commission, is_paid },
});

test.each<[price: number, owed: (number | string)[], paid: number[], isFor: (number | string)[]]>([
  [300, [600, 300], [], [300]],
  // Noted twice.
  [300, [300, '300', 600], [], [300, '300']],
  // Dearer or cheaper since it was shown.
  [500, [300, 600], [], [600]],
  [450, [600, 300], [], [300]],
  // Nobody has said how much.
  [0, [600, 300], [], [300]],
  // Paid before, while something else is owed.
  [300, [600], [300], []],
  [400, [600], [300], [600]],
  // Another year at the same price.
  [300, [300, 600], [300], [300]],
  [300, [], [300], []],
])('a payment of %d, when %j are owed and %j paid, is for %j', (price, owed, paid, isFor) => {
  const movements = [...owed.map((sum, n) => movement(sum, false, n)), ...paid.map((sum) => movement(sum, true, 9))];
  const payment = { uid: 'one', item: 'campaigns/one', paymentCase: 'CampaignCommission', price };
  expect(debtOf(payment, movements).map(({ data }) => data.commission)).toEqual(isFor);
});
