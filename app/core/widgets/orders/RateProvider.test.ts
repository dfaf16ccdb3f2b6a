import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { setApplicationType } from '../../data/applicationType.ts';
import { RateProvider } from './RateProvider.ts';

const { documents } = await servicesForTests();

let uid: string;
let provider: string;

beforeEach(async () => {
  uid = uniqueId('customer');
  provider = uniqueId('provider');
  await signInAs(uid, { uid });
  await documents.write(
    { kind: 'replace', path: `users/${provider}`, data: { uid: provider } },
    { kind: 'replace', path: `orders/${uid}order`, data: { user_uid: uid } },
  );
});

afterEach(() => setApplicationType('user'));

const ratings = async () =>
  (await documents.query({ collection: `users/${provider}/ratings_as_user` })).map(({ data }) => data);

test.each([
  [4, '4.0'],
  [3.5, '3.5'],
])('stores %f stars for the provider, with a new average, and as "%s" on the order', async (stars, text) => {
  const close = vi.fn();
  const order = { orderId: `${uid}order`, revieweeId: provider, requestAdId: '707', reviewerName: 'Sara' };
  const review = new RateProvider(order, close);
  await review.send();
  expect([await ratings(), close.mock.calls]).toEqual([[], []]);

  review.setRating(stars);
  review.setComment('In time');
  await review.send();
  expect(close).toHaveBeenCalledOnce();
  expect(await documents.read(`orders/${uid}order`)).toMatchObject({ provider_rating: text });
  const expected = { reviewer_id: uid, rating: stars, comment: 'In time', requestAdId: '707', reviwerName: 'Sara' };
  expect(await ratings()).toMatchObject([expected]);
  await documents.settled();
  expect(await documents.read(`users/${provider}`)).toMatchObject({ avg_rating_as_provider: stars });
});

test('in the partner app the provider rates the customer', async () => {
  setApplicationType('provider');
  await documents.write({ kind: 'merge', path: `orders/${uid}order`, data: { provider_uid: provider } });
  await signInAs(provider);
  const review = new RateProvider({ orderId: `${uid}order`, revieweeId: uid }, () => {});
  review.setRating(4);
  await review.send();
  expect(await documents.read(`orders/${uid}order`)).toMatchObject({ user_rating: '4.0' });
  const stored = await documents.query({ collection: `users/${uid}/ratings_as_provider` });
  expect(stored.map(({ data }) => data)).toMatchObject([{ reviewer_id: provider, rating: 4 }]);
});

test('if the order cannot be updated, the rating is not stored and the sheet stays open', async () => {
  const close = vi.fn();
  const review = new RateProvider({ orderId: 'none', revieweeId: provider }, close);
  review.setRating(5);
  await review.send();
  expect([review.rating, await ratings(), close.mock.calls]).toEqual([5, [], []]);
});
