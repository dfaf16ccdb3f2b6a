import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { serviceAddress } from '#platform/address.ts';
import { documents as hosted } from '#platform/documents.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { firstValueOf } from '../data/subscribable.ts';
import { ServiceOrder } from '../models/ServiceOrder.ts';
import { ServiceOrdersRepo } from './ServiceOrdersRepo.ts';

const repo = ServiceOrdersRepo.instance;
const services = await servicesForTests();
let uid: string;

beforeEach(async () => {
  uid = uniqueId('customer');
  await signInAs(uid, { uid });
});
afterEach(() => vi.restoreAllMocks());

const readOrder = async (id: string | undefined) => (await services.documents.read(`orders/${id}`)) as StoredMap;
const readFees = async () => {
  await services.documents.settled();
  return (await services.documents.query({ collection: `users/${uid}/financial_movement` })).map(({ data }) => data);
};
const countOpenOrders = async () => (await services.documents.read(`users/${uid}`))?.orders_count;

const newOrder = (values: Partial<ServiceOrder> = {}) =>
  new ServiceOrder({
    orderType: 'notarization',
    userUID: uid,
    name: 'Sara',
    isCash: false,
    offerPrice: 249,
    ...values,
  });

/** Writes orders directly to the database, each with an id and the current user as its customer. */
async function storeOrders(orders: Record<string, StoredMap>): Promise<string[]> {
  const writes = Object.entries(orders).map(([name, data]) => {
    const id = uid + name;
    return { kind: 'replace' as const, path: `orders/${id}`, data: { id, user_uid: uid, ...data } };
  });
  await services.documents.write(...writes);
  return writes.map(({ data }) => data.id);
}

test('a new order has a number and its files, counts as open, and creates a fee until it is cancelled', async () => {
  const files = [new File(['deed'], 'deed.JPG'), new File(['tour'], 'tour.mp4'), new File(['plan'], 'plan.png')];
  const order = newOrder({ pickedFiles: files });
  expect(await repo.createNewOrder(order)).toBe(true);
  expect(order.pickedFiles).toEqual([]);

  const document = await readOrder(order.id);
  expect(document).toMatchObject({ id: order.id, order_status: 'draft', order_status_number: 0, name: 'Sara' });
  expect(document.order_number).toMatch(/^RO00\d+$/);
  const contents = (addresses: unknown) =>
    Promise.all((addresses as string[]).map(async (address) => (await fetch(serviceAddress(address))).text()));
  expect(await contents(document.images_urls)).toEqual(['deed', 'plan']);
  expect(await contents(document.video_urls)).toEqual(['tour']);

  const reference = { item_reference: `orders/${order.id}`, item_number: document.order_number };
  expect(await readFees()).toMatchObject([
    { ...reference, payment_case: 'OrderPrice', item_price: 249, is_paid: false },
  ]);
  expect(await countOpenOrders()).toBe(1);

  const seen = (await repo.getOrder(`${order.id}`)) as ServiceOrder;
  expect(await repo.cancelOrderByUser(seen, { reason: 'Found another' })).toBe('cancelled');
  expect(seen).toMatchObject({ orderStatus: 'cancelled_by_user', orderStatusNumber: 1 });
  expect(await readOrder(order.id)).toEqual({
    ...document,
    order_status: 'cancelled_by_user',
    order_status_number: 1,
    reason_cancel: 'Found another',
    cancel_date: expect.any(Timestamp),
  });
  expect(await readFees()).toEqual([]);
  expect(await countOpenOrders()).toBe(0);
});

test('an order to be paid in cash creates no fee and can be cancelled', async () => {
  const order = newOrder({ isCash: true });
  await repo.createNewOrder(order);
  expect(await readFees()).toEqual([]);
  expect(await repo.cancelOrderByUser(order, { reason: 'No time' })).toBe('cancelled');
});

test('if no order number can be generated, nothing is stored and the record keeps its files', async () => {
  const order = newOrder({ pickedFiles: [new File(['deed'], 'deed.jpg')] });
  const { fetch } = globalThis;
  vi.spyOn(globalThis, 'fetch').mockImplementation(async (address, init) =>
    `${address}`.includes('generate_order_number') ? new Response('{}', { status: 500 }) : fetch(address, init),
  );
  expect(await repo.createNewOrder(order)).toBe(false);
  expect(order).toMatchObject({ id: undefined, orderStatus: undefined, pickedFiles: [{ name: 'deed.jpg' }] });
  expect(await firstValueOf(repo.getUserOrdersStream(uid))).toEqual([]);
});

test('orders of another user can be neither created nor cancelled, and the record stays unchanged', async () => {
  const [id] = await storeOrders({ one: { order_status: 'draft', order_status_number: 0 } });
  const order = (await repo.getOrder(`${id}`)) as ServiceOrder;
  await signInAs(uniqueId('stranger'));
  expect(await repo.createNewOrder(newOrder())).toBe(false);
  await expect(repo.cancelOrderByUser(order, { reason: 'Mine' })).rejects.toMatchObject({ code: 'refused' });
  expect(order.orderStatus).toBe('draft');
  await expect(repo.cancelOrderByUser(newOrder(), { reason: 'Never stored' })).rejects.toThrow();
});

test('updating an outdated copy does not undo later changes', async () => {
  const kept = { order_number: 'RO0077', date_time: new Timestamp(7) };
  const [id = ''] = await storeOrders({ one: { order_status: 'draft', order_status_number: 0, ...kept } });
  const old = (await repo.getOrder(id)) as ServiceOrder;
  await repo.sendRatingByUser(id, { rating: 4 });
  await repo.sendRatingByProvider(id, { rating: 3.5 });
  await repo.hideCompleteOrder(id);
  old.orderStatus = 'cancelled_by_user';
  await repo.updateOrderStatus({ serviceOrder: old });
  expect(await readOrder(id)).toEqual({
    id,
    user_uid: uid,
    ...kept,
    order_status: 'cancelled_by_user',
    order_status_number: 1,
    provider_rating: '4.0',
    user_rating: '3.5',
    hide_order_from_user: true,
  });
});

test('orders are listed newest first, without unreadable ones', async () => {
  const dates = Array.from({ length: 25 }, (_, n) => [`no${n}`, { date_time: new Timestamp((n * 7) % 25) }]);
  const ids = await storeOrders({ ...Object.fromEntries(dates), broken: { date_time: 'yesterday' } });
  const times = (orders: ServiceOrder[]) => orders.map(({ dateTime }) => dateTime?.seconds);
  const newestFirst = Array.from({ length: 25 }, (_, n) => 24 - n);
  expect(times(await repo.getOrdersDetailsByOrdersId([...ids, 'none']))).toEqual(newestFirst);
  expect(times(await firstValueOf(repo.getUserOrdersStream(uid)))).toEqual(newestFirst);
  expect(await repo.getOrdersDetailsByOrdersId([])).toEqual([]);
});

test('an order that is missing, unreadable or owned by another user is undefined', async () => {
  const [broken = '', others = ''] = await storeOrders({
    broken: { date_time: 'yesterday' },
    others: { user_uid: uniqueId('stranger') },
  });
  for (const id of [broken, others, uniqueId('none')])
    expect([await repo.getOrder(id), await firstValueOf(repo.getOrderStream(id))]).toEqual([undefined, undefined]);
});

test('an offer can be accepted only at the price shown and only if its provider has not withdrawn', async () => {
  const [id = ''] = await storeOrders({ one: { order_status: 'draft', order_status_number: 0 } });
  const statuses = { first: 'accept', second: 'accept', declined: 'reject', gone: 'accept' };
  const offerBy = (name: string) => `orders/${id}/suggested_providers/${name}`;
  for (const [name, offer_status] of Object.entries(statuses))
    await services.documents.write({
      kind: 'replace',
      path: offerBy(name),
      data: { uid: name, offer_status, price: '3900' },
    });
  const offers = async () =>
    (await services.documents.query({ collection: `orders/${id}/suggested_providers` })).map(({ data }) => [
      data.uid,
      data.offer_status,
    ]);

  await services.documents.write({
    kind: 'merge',
    path: offerBy('gone'),
    data: { offer_status: 'cancelledByProvider' },
  });
  for (const name of ['gone', 'declined', 'nobody'])
    expect(await repo.acceptOffer(id, { uid: name, price: 3900 })).toBe('gone');
  expect(await repo.acceptOffer(id, { uid: 'second', price: 390 })).toBe('repriced');
  expect(await readOrder(id)).toMatchObject({ order_status: 'draft', order_status_number: 0 });
  expect(Object.fromEntries(await offers())).toEqual({ ...statuses, gone: 'cancelledByProvider' });

  // The provider raises the price between the check and the write.
  const second = { uid: 'second', price: 3900 };
  const write = hosted.write.bind(hosted);
  vi.spyOn(hosted, 'write').mockImplementationOnce(async (...writes) => {
    await services.documents.write({ kind: 'merge', path: offerBy('second'), data: { price: '39000' } });
    await write(...writes);
  });
  await expect(repo.acceptOffer(id, second)).rejects.toMatchObject({ code: 'refused' });
  await services.documents.write({ kind: 'merge', path: offerBy('second'), data: { price: '3900' } });

  expect(await repo.acceptOffer(id, second)).toBe('accepted');
  await services.documents.settled();
  const chosen = { order_status: 'provider_approved', order_status_number: 2, provider_uid: 'second' };
  expect(await readOrder(id)).toMatchObject(chosen);
  const others = { first: 'notAssigned', declined: 'notAssigned', gone: 'notAssigned' };
  expect(Object.fromEntries(await offers())).toEqual({ ...others, second: 'approved' });

  // The response to the first attempt was lost, and work has started before the retry.
  await services.documents.write({ kind: 'merge', path: `orders/${id}`, data: { order_status: 'started' } });
  expect(await repo.acceptOffer(id, second)).toBe('accepted');
  expect(await repo.acceptOffer(id, { uid: 'first', price: 3900 })).toBe('gone');
  expect(await repo.cancelOrderByUser(new ServiceOrder({ id }), { reason: 'Too late' })).toBe('taken');
  expect(await readOrder(id)).toMatchObject({ order_status: 'started', provider_uid: 'second' });
});
