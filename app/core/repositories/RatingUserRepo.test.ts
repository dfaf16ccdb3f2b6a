import { expect, test } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { RatingUserRepo } from './RatingUserRepo.ts';
import { UsersRepo } from './UsersRepo.ts';

const repo = RatingUserRepo.instance;

test('a rating changes the average for the role in which the user was rated', async () => {
  const { documents } = await servicesForTests();
  const rated = uniqueId('rated');
  const reviewer = uniqueId('reviewer');
  await signInAs(reviewer);
  const order = { user_uid: reviewer, provider_uid: rated, order_status: 'finished' };
  const cancelled = { ...order, order_status: 'cancelled_by_user' };
  await documents.write(
    { kind: 'replace', path: `orders/${uniqueId('order')}`, data: order },
    { kind: 'replace', path: `orders/${uniqueId('order')}`, data: cancelled },
    { kind: 'replace', path: `users/${rated}`, data: { uid: rated } },
    { kind: 'replace', path: `users/${rated}/ratings_as_user/impossible`, data: { rating: -1000 } },
  );
  const readAfter = async (rating: Promise<void>) => {
    await rating;
    await documents.settled();
    return documents.read(`users/${rated}`);
  };
  const review = { revieweeId: rated, comment: 'Good', reviewerName: 'Sara' };

  expect(await readAfter(repo.review({ ...review, rating: 5, requestAdId: 'RO001001' }, {}))).toEqual({
    uid: rated,
    avg_rating_as_provider: 5,
    rating_as_provider_count: 1,
    avg_rating_as_user: null,
    rating_as_user_count: 0,
    rating_as_advertiser: null,
    rating_as_advertiser_count: 0,
  });
  const advertiser = { id: rated, reviewerId: '', reviewerName: 'Sara', comment: 'Honest', rating: 4 };
  expect(await readAfter(UsersRepo.instance.newAdvertiserRate(advertiser, {}))).toMatchObject({
    rating_as_advertiser: 4,
    avg_rating_as_user: 4,
    avg_rating_as_provider: 5,
  });
  expect(
    await readAfter(repo.review({ ...review, rating: 1, requestAdId: 'RO001001', isUser: false }, {})),
  ).toMatchObject({
    rating_as_advertiser: 4,
    rating_as_advertiser_count: 1,
    avg_rating_as_user: 2.5,
    rating_as_user_count: 2,
  });
  expect(await readAfter(repo.review({ ...review, rating: 2, requestAdId: undefined }, {}))).toMatchObject({
    avg_rating_as_provider: 3.5,
    rating_as_provider_count: 2,
    rating_as_user_count: 2,
  });
  // Of a reviewer's ratings, only the latest counts, plus one more for each completed order between the two users.
  // There is one order here, so the average is that of the latest two ratings.
  const latest = { avg_rating_as_provider: 1.5, rating_as_provider_count: 3 };
  expect(await readAfter(repo.review({ ...review, rating: 1, requestAdId: undefined }, {}))).toMatchObject(latest);
  // A comment without stars does not change the average.
  const words = { ...advertiser, rating: 0 };
  expect(await readAfter(UsersRepo.instance.newAdvertiserRate(words, {}))).toMatchObject({
    ...latest,
    rating_as_advertiser: 4,
    rating_as_advertiser_count: 1,
  });
});

test('ratings are listed separately for users and providers, newest first, in pages', async () => {
  const rated = uniqueId('rated');
  const reviewer = uniqueId('reviewer');
  await signInAs(reviewer);
  for (const comment of ['first', 'second', 'third'])
    await repo.review({ revieweeId: rated, rating: 4.5, comment, reviewerName: undefined, requestAdId: '' }, {});

  const page = await repo.getReviews({ id: rated, isUser: true, limit: 2 });
  expect(page.items).toMatchObject([
    { comment: 'third', reviewerId: reviewer, revieweeId: rated, rating: 4.5, isHidden: false },
    { comment: 'second' },
  ]);
  const last = await repo.getReviews({ id: rated, isUser: true, limit: 2, next: page.next });
  expect(last).toMatchObject({ items: [{ comment: 'first' }], next: undefined });
  expect(await repo.getReviews({ id: rated, isUser: false, limit: 2 })).toMatchObject({ items: [] });
});
