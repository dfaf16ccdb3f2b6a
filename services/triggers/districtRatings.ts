import type { StoredMap } from '#wire/values.ts';
import { parseStars } from '../parseStars.ts';
import type { Trigger } from '../Services.ts';
import { groupByAuthor } from './groupByAuthor.ts';
import { coalescedRefresh } from './refresh.ts';

/** Each topic has two keys: the first is used in the district's averages, the second in a single rating. */
const topics = {
  electricity_water: 'electricity_water_rating',
  internet: 'internet_rating',
  streets: 'street_rating',
  medical: 'medical_rating',
  educational: 'educational_rating',
};

const updateAverages = coalescedRefresh(async ({ path: district, query }) => {
  const allRatings = (await query({ collection: `${district}/ratings` })).map(({ data }) => data);
  const ratings = groupByAuthor(allRatings, 'reviewer_user_id').flatMap(([, newestFirst]) => newestFirst.slice(0, 1));
  const byTopic = Object.entries(topics).map(([topic, key]) => [topic, mean(ratings, key)]);
  return { rating: mean(ratings, 'auto_avg_rating'), properties_avg_rating: Object.fromEntries(byTopic) };
});

function mean(ratings: StoredMap[], key: string): number {
  const stars = ratings.flatMap((rating) => parseStars(rating[key]) ?? []);
  return stars.reduce((sum, one) => sum + one, 0) / Math.max(stars.length, 1);
}

/** Updates the average ratings of a district. */
export const districtRatings: Trigger = {
  name: 'districtRatings',
  path: 'districts_v2/{district}/ratings/{rating}',
  run: (services, { params: { district } }) => updateAverages(services, `districts_v2/${district}`),
};
