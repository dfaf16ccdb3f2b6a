import type { StoredMap } from '#wire/values.ts';
import { parseStars } from '../parseStars.ts';
import type { Trigger } from '../Services.ts';
import { newestByPerson } from './newestByPerson.ts';
import { refresher } from './refresh.ts';

/** The key of each topic in the district's averages, and in a rating. */
const topics = {
  electricity_water: 'electricity_water_rating',
  internet: 'internet_rating',
  streets: 'street_rating',
  medical: 'medical_rating',
  educational: 'educational_rating',
};

const average = refresher(async ({ path: district, query }) => {
  const given = (await query({ collection: `${district}/ratings` })).map(({ data }) => data);
  const ratings = newestByPerson(given, 'reviewer_user_id').flatMap(([, newestFirst]) => newestFirst.slice(0, 1));
  const byTopic = Object.entries(topics).map(([topic, key]) => [topic, mean(ratings, key)]);
  return { rating: mean(ratings, 'auto_avg_rating'), properties_avg_rating: Object.fromEntries(byTopic) };
});

function mean(ratings: StoredMap[], key: string): number {
  const given = ratings.flatMap((rating) => parseStars(rating[key]) ?? []);
  return given.reduce((sum, stars) => sum + stars, 0) / Math.max(given.length, 1);
}

/** Updates the average ratings of a district. */
export const districtRatings: Trigger = {
  name: 'districtRatings',
  path: 'districts_v2/{district}/ratings/{rating}',
  run: (services, { params: { district } }) => average(services, `districts_v2/${district}`),
};
