import { expect, test } from 'vitest';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import * as settlement from './settlement.ts';

const { documents } = await servicesForTests();

type Paying = { uid: string; item: string; paymentCase: string; amount?: number };
const receipt = { id: 'receipt', price: 150, amount: 135 };
const settlePayment = (payment: Paying) =>
  documents.transaction((open) => settlement.settlePayment(open, { ...receipt, ...payment }));

const movement = { is_paid: false, is_pending: true };

const ownedBy = (uid: string) => ({ uid, advertiser_uid: uid, user_uid: uid, user_id: uid });

/** Creates a user who owns an item and has these entries in their list of fees. */
async function owe(collection: string, movements: Record<string, StoredMap>) {
  const uid = uniqueId('payer');
  const item = `${collection}/${uniqueId('item')}`;
  const pathOf = (name: string) => `users/${uid}/financial_movement/${name}`;
  await documents.write(
    { kind: 'replace', path: `users/${uid}`, data: { uid } },
    { kind: 'replace', path: item, data: { ...ownedBy(uid), is_pending: true } },
    ...Object.entries(movements).map(([name, data]) => ({
      kind: 'replace' as const,
      path: pathOf(name),
      data: { item_reference: item, ...data },
    })),
  );
  await documents.settled();
  return { uid, item, movementOf: (name: string) => documents.read(pathOf(name)) };
}

test.each<[paymentCase: string, collection: string, becomes: StoredMap]>([
  ['CampaignCommission', 'campaigns', { is_paid: true }],
  ['DeletedCampaignCommission', 'campaigns', { is_paid: true }],
  ['SpecialCampaign', 'campaigns', { campaign_type: 'special' }],
  ['OrderPrice', 'orders', { is_paid: true, paid_amount: 135 }],
  ['SponsoredAdsPrice', 'sponsored_ads', { is_paid: true }],
  ['AccountVerification', 'verification', { is_paid: true }],
])('a payment for %s settles that fee once and no other', async (paymentCase, collection, becomes) => {
  const { uid, item, movementOf } = await owe(collection, {
    owed: { ...movement, payment_case: paymentCase },
    other: { ...movement, payment_case: 'BecomeInvestor' },
  });
  const payment = { uid, paymentCase, item };
  const person = await documents.read(`users/${uid}`);
  await settlePayment(payment);
  await settlePayment({ ...payment, amount: 77 });

  const nothingElse = { is_paid: undefined, campaign_type: undefined, paid_amount: undefined };
  expect({ ...nothingElse, ...(await documents.read(item)) }).toMatchObject({
    ...nothingElse,
    ...becomes,
    is_pending: false,
  });
  expect(await movementOf('owed')).toMatchObject({ is_paid: true, is_pending: false, paid_amount: 135 });
  expect(await movementOf('other')).toMatchObject(movement);
  const inProgress = { verification_in_progress: true, verification_provider_in_progress: false };
  const isVerification = paymentCase === 'AccountVerification';
  expect(await documents.read(`users/${uid}`)).toEqual({ ...person, ...(isVerification && inProgress) });
});

test('a commission stays the same fee after its advertisement is deleted', async () => {
  const { uid, item, movementOf } = await owe('campaigns', {
    owed: { ...movement, payment_case: 'CampaignCommission' },
    featured: { ...movement, payment_case: 'SpecialCampaign' },
  });
  await settlePayment({ uid, item, paymentCase: 'DeletedCampaignCommission' });
  expect(await movementOf('owed')).toMatchObject({ is_paid: true });
  expect(await movementOf('featured')).toMatchObject(movement);
});

test('a payment is added to the list of fees if its fee is no longer there or never was', async () => {
  const { uid, item, movementOf } = await owe('orders', {});
  await documents.write({
    kind: 'update',
    path: item,
    data: { order_number: 'RO007', order_status: 'cancelled_by_user' },
  });
  for (let n = 0; n < 2; n++) await settlePayment({ uid, item, paymentCase: 'OrderPrice' });
  expect(await documents.count({ collection: `users/${uid}/financial_movement` })).toBe(1);
  expect(await movementOf('receipt')).toMatchObject({
    ...{ is_paid: true, item_price: 150, paid_amount: 135 },
    ...{ item_number: 'RO007', item_reference: item, payment_case: 'OrderPrice' },
  });
});

test("paying for a subscription changes its movement but not the user's document", async () => {
  const { uid, movementOf } = await owe('campaigns', {});
  const item = `users/${uid}`;
  const owed = { ...movement, item_reference: item, payment_case: 'BecomeInvestor' };
  await documents.write({ kind: 'replace', path: `${item}/financial_movement/owed`, data: owed });
  await settlePayment({ uid, item, paymentCase: 'BecomeInvestor' });
  expect(await movementOf('owed')).toMatchObject({ is_paid: true, is_pending: false });
  expect(await documents.read(item)).toEqual({ uid });
});

test('a payment changes nothing if its case does not fit the item or another user owes the fee', async () => {
  const { uid, item } = await owe('orders', {});
  for (const wrong of [item, `campaigns/${uniqueId()}`, 'campaigns/one/reports/two']) {
    const payment = { uid, item: wrong, paymentCase: 'SpecialCampaign' };
    await expect(settlePayment(payment)).rejects.toMatchObject({ code: 'missing' });
  }
  const another = { uid: uniqueId('stranger'), item, paymentCase: 'OrderPrice', price: 150 };
  await documents.transaction((open) => settlement.updateReviewStatus(open, another));
  expect(await documents.read(item)).toMatchObject({ is_pending: true });
});
