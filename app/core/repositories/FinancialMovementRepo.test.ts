import { beforeAll, expect, test } from 'vitest';
import { identity } from '#platform/identity.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { FinancialMovement } from '../models/FinancialMovement.ts';
import { FinancialMovementRepo } from './FinancialMovementRepo.ts';

const repo = FinancialMovementRepo.instance;
const uid = uniqueId('payer');
const collection = `users/${uid}/financial_movement`;

const movement = (id: string, more: StoredMap = {}): [string, StoredMap] => [
  `${collection}/${id}`,
  { id, user_type: 'user', is_paid: false, item_reference: 'orders/one', date_time: new Timestamp(1), ...more },
];

beforeAll(async () => {
  const { documents } = await servicesForTests();
  const stored = [
    movement('old'),
    movement('new', { date_time: new Timestamp(2) }),
    movement('paid', { is_paid: true }),
    movement('other', { id: null, item_reference: 'orders/two' }),
    movement('ofProvider', { user_type: 'provider', item_reference: 'orders/two' }),
  ];
  await documents.write(...stored.map(([path, data]) => ({ kind: 'replace' as const, path, data })));
  // The services do not allow removing unpaid fees of an active order.
  const data = { user_uid: uid, order_status: 'cancelled_by_user' };
  await documents.write({ kind: 'replace', path: 'orders/one', data });
  await signInAs(uid);
});

test('fees are returned in pages, newest first, with paid and unpaid fees separate', async () => {
  const first = await repo.getFinancialMovement(uid, { userType: 'user', limit: 2 });
  const second = await repo.getFinancialMovement(uid, { userType: 'user', limit: 2, next: first.next });
  expect([first, second].map(({ items }) => items.map(({ id }) => id))).toEqual([['new', 'old'], ['other']]);
  expect(second.next).toBeUndefined();
  const paid = await repo.getFinancialMovement(uid, { userType: 'user', isPaid: true });
  expect(paid.items.map(({ id }) => id)).toEqual(['paid']);
});

test('a new fee gets an id, and an update writes only the changed fields', async () => {
  const fee = new FinancialMovement({ itemReference: 'campaigns/one', itemPrice: 100, userType: 'user' });
  expect(await repo.createFinancialMovement(fee)).toBe(true);
  const { documents } = await servicesForTests();
  await documents.write({ kind: 'update', path: `${collection}/${fee.id}`, data: { is_paid: true } });

  fee.itemPrice = 200;
  await repo.updateFinancialMovement({ financialMovement: fee, userId: uid });
  const found = await repo.getFinancialMovementByItemRef({ itemRef: 'campaigns/one', userId: uid });
  expect(found).toMatchObject({ id: fee.id, itemPrice: 200, isPaid: true });
});

test('removing the fees of an item keeps the paid ones', async () => {
  await repo.removeFinancialMovement(uid, { itemReference: 'orders/one' });
  const { documents } = await servicesForTests();
  const left = await documents.query({
    collection,
    where: [{ key: 'item_reference', is: 'equal', value: 'orders/one' }],
  });
  expect(left.map(({ id }) => id)).toEqual(['paid']);
  await repo.removeFinancialMovement(uid, { itemReference: 'orders/none' });
});

test('a guest can neither read nor create fees', async () => {
  identity.signOut();
  expect(await repo.createFinancialMovement(new FinancialMovement())).toBe(false);
  expect(await repo.getFinancialMovement(uid, { userType: 'user' })).toEqual({ items: [], hasFailed: true });
  await signInAs(uid);
});
