import type { StoredMap } from '#wire/values.ts';
import type { Trigger } from '../Services.ts';
import { starsIn } from '../stars.ts';
import { refresher } from './refresh.ts';

/** Averages and counts, by the role in which others knew the person. */
const average = refresher(async (query, person) => {
  const read = async (name: string) => (await query({ collection: `${person}/${name}` })).map(({ data }) => data);
  const byUsers = await read('ratings_as_user');
  const byProviders = await read('ratings_as_provider');
  // An order's number stands in the others, or nothing when they come from a chat.
  const asAdvertiser = byUsers.filter(({ requestAdId }) => requestAdId === '');
  const asProvider = byUsers.filter(({ requestAdId }) => requestAdId !== '');
  return {
    ...summed('rating_as_advertiser', 'rating_as_advertiser_count', asAdvertiser),
    ...summed('avg_rating_as_user', 'rating_as_user_count', [...asAdvertiser, ...byProviders]),
    ...summed('avg_rating_as_provider', 'rating_as_provider_count', asProvider),
  };
});

/** Without any rating the average is absent, not 0. */
function summed(averageKey: string, countKey: string, ratings: StoredMap[]): StoredMap {
  const stars = ratings.flatMap(({ rating }) => starsIn(rating) ?? []);
  const average = stars.length ? stars.reduce((sum, given) => sum + given) / stars.length : null;
  return { [averageKey]: average, [countKey]: stars.length };
}

export const ratings = ['ratings_as_user', 'ratings_as_provider'].map(
  (name): Trigger => ({
    name,
    path: `users/{uid}/${name}/{rating}`,
    run: (services, { at: { uid } }) => average(services, `users/${uid}`),
  }),
);
