import { expect, test, vi } from 'vitest';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import { Timestamp } from '#wire/values.ts';
import { RatingUserRepo } from '../../repositories/RatingUserRepo.ts';
import { RatingBodyProvider } from './RatingBodyProvider.ts';

test('ratings are loaded in pages of 20, and hidden ones count towards the average', async () => {
  const { documents } = await servicesForTests();
  const uid = uniqueId('rated');
  await signInAs(uid, { uid });
  // Some ratings have the same time.
  const ratings = Array.from({ length: 25 }, (_, n) => ({
    kind: 'replace' as const,
    path: `users/${uid}/ratings_as_provider/rating${n}`,
    data: { rating: n < 4 ? 3 : 5, date_time: new Timestamp(Math.floor(n / 4)), isHidden: n === 24 },
  }));
  await documents.write(...ratings);

  const provider = new RatingBodyProvider(uid);
  const { pagedList } = provider;
  await Promise.all([pagedList.loadMore(), pagedList.loadMore()]);
  expect([provider.ratings.length, provider.visibleRatings.length, provider.average, pagedList.hasMore]).toEqual([
    20,
    19,
    5,
    true,
  ]);

  vi.spyOn(RatingUserRepo.instance, 'getReviews').mockRejectedValueOnce(new Error('offline'));
  await pagedList.loadMore();
  expect([provider.ratings.length, pagedList.hasFailed, pagedList.hasMore]).toEqual([20, true, true]);

  await pagedList.loadMore();
  await pagedList.loadMore();
  expect(new Set(provider.ratings.map(({ docRef }) => docRef)).size).toBe(25);
  expect([provider.ratings.length, provider.average, pagedList.hasFailed, pagedList.hasMore]).toEqual([
    25,
    4.68,
    false,
    false,
  ]);
});
