import type { Path } from '#wire/documents.ts';
import { finishedStatuses } from '#wire/orderSteps.ts';
import type { Stored, StoredMap } from '#wire/values.ts';
import { parseStars } from '../parseStars.ts';
import type { Documents, Trigger } from '../Services.ts';
import { groupByAuthor } from './groupByAuthor.ts';
import { coalescedRefresh } from './refresh.ts';

const updateAverages = coalescedRefresh(async ({ path: person, query, count }) => {
  const read = async (name: string) => {
    const ratings = await query({ collection: `${person}/${name}` });
    // Leave out ratings of 0 stars. The lowest rating is half a star, so 0 means that the author has only written a
    // text.
    return ratings.map(({ data }) => data).filter(({ rating }) => parseStars(rating));
  };
  const byUsers = await read('ratings_as_user');
  const byProviders = await read('ratings_as_provider');
  // If a user was rated as an advertiser, `requestAdId` is an empty text. If they were rated as a provider, it is the
  // number of an order, or missing for a rating given in a chat.
  const asAdvertiser = byUsers.filter(({ requestAdId }) => requestAdId === '');
  const asProvider = byUsers.filter(({ requestAdId }) => requestAdId !== '');
  const averageOf = async (ratings: StoredMap[]) => meanOf(await selectCounted(count, person, ratings));
  return {
    rating_as_advertiser: await averageOf(asAdvertiser),
    rating_as_advertiser_count: asAdvertiser.length,
    avg_rating_as_user: await averageOf([...asAdvertiser, ...byProviders]),
    rating_as_user_count: asAdvertiser.length + byProviders.length,
    avg_rating_as_provider: await averageOf(asProvider),
    rating_as_provider_count: asProvider.length,
  };
});

/**
 * Selects the ratings that count: the latest one of each author, and one more for each completed order between the
 * author and the rated user.
 */
async function selectCounted(count: Documents['count'], person: Path, ratings: StoredMap[]): Promise<StoredMap[]> {
  const counted = groupByAuthor(ratings, 'reviewer_id').map(async ([reviewer, ownRatings]) => {
    if (ownRatings.length === 1) return ownRatings;
    return ownRatings.slice(0, 1 + (await countOrders(count, person.slice('users/'.length), reviewer)));
  });
  return (await Promise.all(counted)).flat();
}

async function countOrders(count: Documents['count'], one: Stored, other: Stored): Promise<number> {
  const between = (customer: Stored, provider: Stored) =>
    count({
      collection: 'orders',
      where: [
        { key: 'user_uid', is: 'equal', value: customer },
        { key: 'provider_uid', is: 'equal', value: provider },
        { key: 'order_status', is: 'in', value: finishedStatuses },
      ],
    });
  const [asCustomer, asProvider] = await Promise.all([between(one, other), between(other, one)]);
  return asCustomer + asProvider;
}

/** Returns null, not 0, if there are no ratings. */
function meanOf(ratings: StoredMap[]): number | null {
  const stars = ratings.map(({ rating }) => parseStars(rating) ?? 0);
  return stars.length ? stars.reduce((sum, given) => sum + given) / stars.length : null;
}

export const ratings = ['ratings_as_user', 'ratings_as_provider'].map(
  (name): Trigger => ({
    name,
    path: `users/{uid}/${name}/{rating}`,
    run: (services, { params: { uid } }) => updateAverages(services, `users/${uid}`),
  }),
);
