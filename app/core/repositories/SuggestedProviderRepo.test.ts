import { beforeEach, expect, test } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import { firstValueOf } from '../data/subscribable.ts';
import { SuggestedProvider } from '../models/SuggestedProvider.ts';
import { SuggestedProviderRepo } from './SuggestedProviderRepo.ts';

const repo = SuggestedProviderRepo.instance;
const services = await servicesForTests();
let customer: string;
let orderId: string;
let provider: string;
let lateProvider: string;

const read = async (path: string) => (await services.documents.read(path)) as StoredMap;
const offerPath = (uid: string) => `orders/${orderId}/suggested_providers/${uid}`;

beforeEach(async () => {
  customer = uniqueId('customer');
  orderId = uniqueId('order');
  provider = uniqueId('provider');
  lateProvider = uniqueId('late');
  const data = { id: orderId, user_uid: customer, order_status: 'draft', order_status_number: 0 };
  await services.documents.write(
    { kind: 'replace', path: `users/${customer}`, data: { uid: customer, user_app_language: 'en' } },
    { kind: 'replace', path: `orders/${orderId}`, data },
    { kind: 'replace', path: offerPath(provider), data: { uid: provider, price: 'ask me', offer_status: 'reject' } },
    { kind: 'replace', path: offerPath('other'), data: { uid: 'other', price: '150', offer_status: 'Accept' } },
  );
  await signInAs(customer);
});

test('the customer is notified of the first accepted offer, and the approved provider gets the order', async () => {
  const asked = { uid: lateProvider, price: 0, offer_status: 'draft' };
  await services.documents.write({ kind: 'replace', path: offerPath(lateProvider), data: asked });
  await signInAs(provider);
  await repo.updateSuggestedProviderData(new SuggestedProvider({ offerStatus: 'accept' }), orderId, provider);
  await signInAs(lateProvider);
  const second = new SuggestedProvider({ uid: lateProvider, price: 200, offerStatus: 'accept', name: 'Late' });
  await repo.updateSuggestedProviderData(second, orderId, lateProvider);
  await services.documents.settled();
  expect(await read(`orders/${orderId}`)).toMatchObject({
    is_offered: true,
    touch: expect.stringMatching(/^\d{14,}$/),
  });
  const notices = await services.documents.query({ collection: `users/${customer}/user_notifications` });
  expect(notices.map(({ data }) => data.action)).toEqual([`/nearest_offer_screen?id=${orderId}`]);

  await signInAs(customer);
  const accepted = await firstValueOf(repo.listenToSuggestedProvidersInOrderByStatus(orderId, 'accept'));
  expect(accepted.map(({ uid }) => uid)).toEqual([lateProvider, provider].toSorted());
  const chosen = accepted.find(({ uid }) => uid === lateProvider) as SuggestedProvider;
  chosen.offerStatus = 'approved';
  await repo.updateSuggestedProviderData(chosen, orderId, lateProvider);
  await services.documents.settled();
  expect(await read(`orders/${orderId}`)).toMatchObject({ provider_uid: lateProvider });
});

test('cancelling an order changes only the status of its offers', async () => {
  const cancelled = { order_status: 'cancelled_by_user', order_status_number: 1 };
  await services.documents.write({ kind: 'update', path: `orders/${orderId}`, data: cancelled });
  const offers = await firstValueOf(repo.listenToSuggestedProvidersInOrder(orderId));
  expect(offers).toMatchObject([
    { uid: 'other', price: 150, orderId, offerStatus: undefined },
    { uid: provider, price: 0, orderId, offerStatus: 'reject' },
  ]);
  for (const one of offers) {
    one.offerStatus = 'cancelled_by_user';
    await repo.updateSuggestedProviderData(one, orderId, `${one.uid}`);
  }
  expect(await read(offerPath(provider))).toEqual({
    uid: provider,
    price: 'ask me',
    offer_status: 'cancelled_by_user',
  });
  expect(await read(`orders/${orderId}`)).not.toHaveProperty('touch');
});

test('a provider can withdraw with a reason, and the offer keeps its price', async () => {
  await signInAs(provider);
  const withdrawal = new SuggestedProvider({ offerStatus: 'cancelledByProvider', cancelReason: 'Ill' });
  await repo.updateSuggestedProviderData(withdrawal, orderId, provider);
  expect(await read(offerPath(provider))).toEqual({
    uid: provider,
    price: 'ask me',
    offer_status: 'cancelledByProvider',
    reason_cancel: 'Ill',
  });
});
