import { afterEach, beforeEach, expect, test } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { setApplicationType } from '../../data/applicationType.ts';
import type { ServiceOrder } from '../../models/ServiceOrder.ts';
import { navigateRemoveUntil, openSheet, stack } from '../../navigation/navigation.ts';
import { ServiceOrdersRepo } from '../../repositories/ServiceOrdersRepo.ts';
import { CancelReasonProvider } from './CancelReasonProvider.ts';

const { documents } = await servicesForTests();

let id: string;
let order: ServiceOrder;
let cancellation: CancelReasonProvider;

beforeEach(async () => {
  const uid = uniqueId('customer');
  await signInAs(uid, { uid });
  id = `${uid}order`;
  const offers = `orders/${id}/suggested_providers`;
  await documents.write(
    { kind: 'replace', path: `orders/${id}`, data: { id, user_uid: uid, order_status: 'draft' } },
    { kind: 'replace', path: `${offers}/one`, data: { uid: 'one', price: 400, offer_status: 'accept' } },
    { kind: 'replace', path: `${offers}/two`, data: { uid: 'two', price: 500, offer_status: 'notAssigned' } },
  );
  order = (await ServiceOrdersRepo.instance.getOrder(id)) as ServiceOrder;
  cancellation = new CancelReasonProvider();
  navigateRemoveUntil('home');
  openSheet('the reason');
});

afterEach(() => setApplicationType('user'));

const stored = () => documents.read(`orders/${id}`);
const offers = async () =>
  (await documents.query({ collection: `orders/${id}/suggested_providers` })).map(({ data }) => data);
const openKinds = () => stack.openEntries.map(({ kind }) => kind);

test.each(['', '   ', '\n'])('%j is not accepted as a reason, and the error disappears on typing', async (text) => {
  cancellation.setText(text);
  await cancellation.send(order, '/OrderScreen');
  expect([cancellation.showReasonError, openKinds()]).toEqual([true, ['screen', 'sheet']]);
  expect(await stored()).toMatchObject({ order_status: 'draft' });
  cancellation.setText('F');
  expect(cancellation.showReasonError).toBe(false);
});

test('the order and all its offers are cancelled before the confirmation appears', async () => {
  cancellation.setText('Found another');
  await cancellation.send(order, '/OrderScreen');
  expect(openKinds()).toEqual(['screen', 'sheet', 'dialog']);
  expect(await stored()).toMatchObject({ order_status: 'cancelled_by_user', reason_cancel: 'Found another' });
  expect(await offers()).toEqual([
    { uid: 'one', price: 400, offer_status: 'cancelled_by_user' },
    { uid: 'two', price: 500, offer_status: 'cancelled_by_user' },
  ]);
});

test('a provider withdraws only their own offer', async () => {
  setApplicationType('provider');
  await signInAs('two');
  openSheet('the reason');
  cancellation.setText('Too far');
  await cancellation.send(order, '/OrderScreen');
  expect(openKinds()).toEqual(['screen', 'sheet', 'dialog']);
  expect(await stored()).toMatchObject({ order_status: 'draft' });
  expect(await offers()).toEqual([
    { uid: 'one', price: 400, offer_status: 'accept' },
    { uid: 'two', price: 500, offer_status: 'cancelledByProvider', reason_cancel: 'Too far' },
  ]);
});

test('if cancelling fails, the order stays unchanged and the sheet keeps the reason', async () => {
  await signInAs(uniqueId('stranger'));
  openSheet('the reason');
  cancellation.setText('Found another');
  await cancellation.send(order, '/OrderScreen');
  expect([cancellation.text, openKinds()]).toEqual(['Found another', ['screen', 'sheet', 'dialog']]);
  expect(await stored()).toMatchObject({ order_status: 'draft' });
  expect(await offers()).toMatchObject([{ offer_status: 'accept' }, { offer_status: 'notAssigned' }]);
});
