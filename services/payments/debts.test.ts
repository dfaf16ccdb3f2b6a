import { expect, test } from 'vitest';
import { findDebt } from './debts.ts';

const movement = (commission: number | string, is_paid: boolean, n: number) => ({
  id: `${n}`,
  path: `users/one/financial_movement/${n}`,
  data: { commission, is_paid },
});

test.each<[price: number, owed: (number | string)[], paid: number[], isFor: (number | string)[]]>([
  [300, [600, 300], [], [300]],
  // The same deal was recorded twice.
  [300, [300, '300', 600], [], [300, '300']],
  // The price has changed since the app displayed it.
  [500, [300, 600], [], [600]],
  [450, [600, 300], [], [300]],
  // The payment has no price.
  [0, [600, 300], [], [300]],
  // This fee is already paid, while another one is still owed.
  [300, [600], [300], []],
  [400, [600], [300], [600]],
  // The same price is owed again for another year.
  [300, [300, 600], [300], [300]],
  [300, [], [300], []],
])('a payment of %d, with %j owed and %j already paid, settles %j', (price, owed, paid, isFor) => {
  const movements = [...owed.map((sum, n) => movement(sum, false, n)), ...paid.map((sum) => movement(sum, true, 9))];
  const payment = { uid: 'one', item: 'campaigns/one', paymentCase: 'CampaignCommission', price };
  expect(findDebt(payment, movements).map(({ data }) => data.commission)).toEqual(isFor);
});
