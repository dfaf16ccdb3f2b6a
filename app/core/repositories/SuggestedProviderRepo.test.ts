import { beforeEach, expect, test } from 'vitest';
import { newPerson, servicesForTests, signInAs } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import { firstOf } from '../data/live.ts';
import { SuggestedProvider } from '../models/SuggestedProvider.ts';
import { SuggestedProviderRepo } from './SuggestedProviderRepo.ts';

const repo = SuggestedProviderRepo.instance;
const services = await servicesForTests();
let customer: string;
let order: string;
let provider: string;
let late: string;

const read = async (path: string) => (await services.documents.read(path)) as StoredMap;
const offer = (uid: string) => `orders/${order}/suggested_providers/${uid}`;

beforeEach(async () => {
  customer = newPerson('customer');
  order = newPerson('order');
  provider = newPerson('provider');
  late = newPerson('late');
  const data = { id: order, user_uid: customer, order_status: 'draft', order_status_number: 0 };
  await services.documents.write(
    { kind: 'replace', path: `users/${customer}`, data: { uid: customer, user_app_language: 'en' } },
    { kind: 'replace', path: `orders/${order}`, data },
    { kind: 'replace', path: offer(provider), data: { uid: provider, price: 'ask me', offer_status: 'reject' } },
    { kind: 'replace', path: offer('other'), data: { uid: 'other', price: '150', offer_status: 'Accept' } },
  );
  await signInAs(customer);
});

test('the customer is notified of the first accepted offer, and the approved provider gets the order', async () => {
  const asked = { uid: late, price: 0, offer_status: 'draft' };
  await services.documents.write({ kind: 'replace', path: offer(late), data: asked });
  await signInAs(provider);
  await repo.updateSuggestedProviderData(new SuggestedProvider({ offerStatus: 'accept' }), order, provider);
  await signInAs(late);
  const second = new SuggestedProvider({ uid: late, price: 200, offerStatus: 'accept', name: 'Late' });
  await repo.updateSuggestedProviderData(second, order, late);
  await services.documents.settled();
  expect(await read(`orders/${order}`)).toMatchObject({ is_offered: true, touch: expect.stringMatching(/^\d{14,}$/) });
  const notices = await services.documents.query({ collection: `users/${customer}/user_notifications` });
  expect(notices.map(({ data }) => data.action)).toEqual([`/nearest_offer_screen?id=${order}`]);

  await signInAs(customer);
  const accepted = await firstOf(repo.listenToSuggestedProvidersInOrderByStatus(order, 'accept'));
  expect(accepted.map(({ uid }) => uid)).toEqual([late, provider].toSorted());
  const chosen = accepted.find(({ uid }) => uid === late) as SuggestedProvider;
  chosen.offerStatus = 'approved';
  await repo.updateSuggestedProviderData(chosen, order, late);
  await services.documents.settled();
  expect(await read(`orders/${order}`)).toMatchObject({ provider_uid: late });
});

test('cancelling an order changes only the status of its offers', async () => {
  const cancelled = { order_status: 'cancelled_by_user', order_status_number: 1 };
  await services.documents.write({ kind: 'update', path: `orders/${order}`, data: cancelled });
  const offers = await firstOf(repo.listenToSuggestedProvidersInOrder(order));
  expect(offers).toMatchObject([
    { uid: 'other', price: 150, orderId: order, offerStatus: undefined },
    { uid: provider, price: 0, orderId: order, offerStatus: 'reject' },
  ]);
  for (const one of offers) {
    one.offerStatus = 'cancelled_by_user';
    await repo.updateSuggestedProviderData(one, order, `${one.uid}`);
  }
  expect(await read(offer(provider))).toEqual({ uid: provider, price: 'ask me', offer_status: 'cancelled_by_user' });
  expect(await read(`orders/${order}`)).not.toHaveProperty('touch');
});

test('a provider can withdraw with a reason, and the offer keeps its price', async () => {
  await signInAs(provider);
  const back = new SuggestedProvider({ offerStatus: 'cancelledByProvider', cancelReason: 'Ill' });
  await repo.updateSuggestedProviderData(back, order, provider);
  expect(await read(offer(provider))).toEqual({
    uid: provider,
    price: 'ask me',
    offer_status: 'cancelledByProvider',
    reason_cancel: 'Ill',
  });
});
