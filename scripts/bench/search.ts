// What a search inside a rectangle costs among 100,000 advertisements, beside the bare statement that it needs at least.

import { openIndex } from '#services/search/openIndex.ts';
import { readSettings } from '#services/settings.ts';
import { startServices } from '#services/start.ts';
import type { SearchAnswer, SearchParameters } from '#wire/search.ts';

const listings = 100_000;
const times = 50;

const services = await startServices({ ...readSettings({ PORT: '0', SEEDS: 'off' }), dataDir: undefined });
const { sql, address } = services;

await sql.query(
  `INSERT INTO documents SELECT 'campaigns', 'listing' || n, jsonb_build_object(
     'id', 'listing' || n, 'campaign_number', 'RL00' || n, 'category_code', 'cat_' || n % 40, 'is_active', n % 10 > 0,
     'price', (n * 7919 % 1000000)::text, 'area', 60 + n % 900, 'advertiser_uid', 'user' || n % 3000,
     'description', 'A home close to schools, shops and the park, number ' || n,
     'location_name', 'District ' || n % 160 || ', Riyadh', 'images_urls', jsonb_build_array('a', 'b', 'c'),
     'date_time', jsonb_build_object('@time', jsonb_build_array(1700000000 + n * 7907 % 10000000, 0)),
     'location_point', jsonb_build_object('@point', jsonb_build_array(
       24.7 + (random() + random() + random() - 1.5) * 0.2, 46.7 + (random() + random() + random() - 1.5) * 0.2)))
   FROM generate_series(1, $1::int) AS n`,
  [listings],
);
await sql.query("UPDATE search_indexes SET form = 0 WHERE name = 'listings'");
await openIndex(services, 'listings');

async function search(parameters: SearchParameters): Promise<SearchAnswer> {
  const body = JSON.stringify({ facetFilters: ['is_active:true'], ...parameters });
  return (await fetch(`${address}/services/search/listings`, { method: 'POST', body })).json();
}

/** The median, once the first ones have warmed up. */
async function cost(work: () => Promise<unknown>): Promise<string> {
  const taken: number[] = [];
  for (let time = -times; time < times; time++) {
    const start = performance.now();
    await work();
    if (time >= 0) taken.push(performance.now() - start);
  }
  return `${taken.sort((a, b) => a - b)[Math.floor(times / 2)]?.toFixed(1)} ms`;
}

for (const [what, size] of Object.entries({ 'A quarter': 0.02, 'A city': 0.2, 'All of it': 1 })) {
  const [south, north, west, east] = [24.7 - size, 24.7 + size, 46.7 - size, 46.7 + size];
  const corners = [south, north, west, east];
  const insidePolygon: SearchParameters['insidePolygon'] = [
    [north, east, north, west, south, east],
    [north, west, south, west, south, east],
  ];
  const { nbHits } = await search({ insidePolygon, attributesToRetrieve: [] });
  const page = await cost(() => search({ insidePolygon, hitsPerPage: 50 }));
  const count = await cost(() => search({ insidePolygon, attributesToRetrieve: [] }));
  const where = 'WHERE active AND latitude BETWEEN $1 AND $2 AND longitude BETWEEN $3 AND $4';
  const barePage = await cost(() =>
    sql.query(`SELECT id FROM search_listings ${where} ORDER BY published DESC, id LIMIT 50`, corners),
  );
  const bareCount = await cost(() => sql.query(`SELECT count(*) FROM search_listings ${where}`, corners));
  console.info(`${what}, ${nbHits} of ${listings} listings`);
  console.info(`  a page of 50: ${page} (the bare statement ${barePage}, at most 20 ms)`);
  console.info(`  its count: ${count} (the bare statement ${bareCount}, at most 50 ms)`);
}
await services.close();
