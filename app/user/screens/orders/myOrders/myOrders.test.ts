import { autorun } from 'mobx';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { navigateRemoveUntil, stack } from '#core/navigation/navigation.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { MyOrderScreenProvider } from './MyOrderScreenProvider.ts';
import { OrderDetailsScreenProvider } from './OrderDetailsScreenProvider.tsx';

const { documents } = await servicesForTests();

let uid: string;
let state: { start(): void; dispose(): void } | undefined;

beforeEach(async () => {
  uid = uniqueId('customer');
  await signInAs(uid, { uid });
  navigateRemoveUntil('my orders');
});
afterEach(() => state?.dispose());

function startProvider<State extends { start(): void; dispose(): void }>(created: State): State {
  state = created;
  created.start();
  return created;
}

const store = (name: string, data: StoredMap) =>
  documents.write({ kind: 'merge', path: `orders/${uid}${name}`, data: { id: uid + name, user_uid: uid, ...data } });

test('lists the ten newest open and closed orders; after one is hidden, the next one appears', async () => {
  // Cancelled, finished and completed orders are closed.
  const statuses = [0, 1, 2, 3, 4, 5];
  const orders = Array.from({ length: 36 }, (_, n) => ({
    name: `${n}`,
    order_status_number: statuses[n % 6] as number,
  }));
  for (const [n, { name, order_status_number }] of orders.entries())
    await store(name, { order_status_number, date_time: new Timestamp(100 - n) });
  const myOrders = startProvider(new MyOrderScreenProvider());
  const idsOf = (list: { id: string | undefined }[]) => list.map(({ id }) => id?.replace(uid, '')).join(' ');
  await vi.waitFor(() => expect(idsOf(myOrders.uncompletedOrders)).toBe('0 2 3 6 8 9 12 14 15 18'));
  expect(idsOf(myOrders.completedOrders)).toBe('1 4 5 7 10 11 13 16 17 19');

  expect(await myOrders.hideCompleteOrder(`${uid}4`)).toBe(true);
  await vi.waitFor(() => expect(idsOf(myOrders.completedOrders)).toBe('1 5 7 10 11 13 16 17 19 22'));
});

test('asks for a rating only once after the work is done, even if the order changes again', async () => {
  const provider = uniqueId('provider');
  await documents.write({ kind: 'replace', path: `users/${provider}`, data: { uid: provider } });
  await store('one', { order_status_number: 3, provider_uid: provider });
  const details = startProvider(new OrderDetailsScreenProvider(`${uid}one`));
  await vi.waitFor(() => expect(details.provider.value?.uid).toBe(provider));
  expect(details.isRatingDue).toBe(false);

  await store('one', { order_status: 'finished' });
  await vi.waitFor(() => expect(details.isRatingDue).toBe(true));
  details.askForRating();
  await store('one', { order_status_number: 5 });
  await vi.waitFor(() => expect(details.order.value?.orderStatusNumber).toBe(5));
  details.askForRating();
  expect([details.isRatingDue, stack.openEntries.map(({ kind }) => kind)]).toEqual([false, ['screen', 'sheet']]);
});

test('shows the provider with the agreed price, and keeps the old data until new data has loaded', async () => {
  const provider = uniqueId('provider');
  const offer = { uid: provider, offer_status: 'approved', price: 1500 };
  await documents.write({ kind: 'replace', path: `orders/${uid}one/suggested_providers/${provider}`, data: offer });
  const storeRating = (avg_rating_as_provider: number) =>
    documents.write({ kind: 'replace', path: `users/${provider}`, data: { uid: provider, avg_rating_as_provider } });
  await storeRating(3);
  await store('one', { order_status_number: 2, provider_uid: provider });
  const details = startProvider(new OrderDetailsScreenProvider(`${uid}one`));
  const shown: (number | undefined)[] = [];
  const stop = autorun(() => shown.push(details.provider.value?.ratingAsProvider));
  await vi.waitFor(() => expect(shown).toEqual([undefined, 3]));
  expect(details.provider.value?.offerPrice).toBe(1500);
  await storeRating(4);
  await store('one', { order_status_number: 3 });
  await vi.waitFor(() => expect(shown).toEqual([undefined, 3, 4]));
  await storeRating(5);
  details.reload();
  await vi.waitFor(() => expect(shown).toEqual([undefined, 3, 4, 5]));
  stop();
});

test('an order with a provider can be paid unless it is already paid or the payment is under review', async () => {
  const provider = uniqueId('provider');
  await documents.write({ kind: 'replace', path: `users/${provider}`, data: { uid: provider } });
  await store('one', { order_status_number: 2, provider_uid: provider, is_cash: false, offer_price: 150 });
  const details = startProvider(new OrderDetailsScreenProvider(`${uid}one`));
  await vi.waitFor(() => expect(details.isPaymentDue).toBe(true));
  for (const change of ['is_pending', 'is_paid']) {
    await store('one', { [change]: true });
    await vi.waitFor(() => expect(details.isPaymentDue).toBe(false));
    await store('one', { is_pending: false, is_paid: false });
    await vi.waitFor(() => expect(details.isPaymentDue).toBe(true));
  }
});

test('shows an order whose provider was deleted, and reports the order of another user as missing', async () => {
  await store('one', { order_status_number: 2, provider_uid: uniqueId('gone') });
  const details = startProvider(new OrderDetailsScreenProvider(`${uid}one`));
  await vi.waitFor(() => expect([details.order.value?.id, details.provider.state]).toEqual([`${uid}one`, 'done']));
  expect(details.isMissing).toBe(false);
  details.dispose();

  await signInAs(uniqueId('stranger'));
  const others = startProvider(new OrderDetailsScreenProvider(`${uid}one`));
  await vi.waitFor(() => expect(others.isMissing).toBe(true));
});
