// Measures searches among 100,000 advertisements, compared with their plain SQL statements.

import { openIndex } from '#services/search/openIndex.ts';
import { readSettings } from '#services/settings.ts';
import { startServices } from '#services/start.ts';
import type { SearchAnswer, SearchParameters, Triangle } from '#wire/search.ts';

const listings = 100_000;
const runs = 50;

const services = await startServices({ ...readSettings({ PORT: '0', SEEDS: 'off' }), dataDir: undefined });
const { sql, address } = services;

await sql.query(
  `INSERT INTO documents SELECT 'campaigns', 'listing' || n, jsonb_build_object(
     'id', 'listing' || n, 'campaign_number', 'RL00' || n, 'category_code', 'cat_' || n % 40, 'is_active', n % 10 > 0,
     'price', (n * 7919 % 1000000)::text, 'area', 60 + n % 900, 'advertiser_uid', 'user' || n % 3000,
     'description', 'A home close to schools, shops and the park, number ' || n,
     'search_data', jsonb_build_object('category_ar',
       CASE WHEN n % 20 = 2 THEN 'استوديو للإيجار' WHEN n % 2 = 0 THEN 'شقة للإيجار' ELSE 'شقة للبيع' END),
     'rent_type', CASE WHEN n % 20 = 2 THEN 'monthly' WHEN n % 2 = 0 THEN 'yearly' END,
     'more_details', jsonb_build_object('furnished', n % 3 = 0),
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

/** Returns the median duration of an operation in milliseconds, after a warm-up. */
async function medianTime(work: () => Promise<unknown>): Promise<number> {
  const durations: number[] = [];
  for (let time = -runs; time < runs; time++) {
    const start = performance.now();
    await work();
    if (time >= 0) durations.push(performance.now() - start);
  }
  return durations.sort((a, b) => a - b)[Math.floor(runs / 2)] as number;
}

/** Records the SQL statements that a search sends to its index, and returns a function that runs only them. */
async function statementsOf(parameters: SearchParameters): Promise<() => Promise<void>> {
  const statements: [text: string, values: unknown[]][] = [];
  const { query } = sql;
  sql.query = (text, values = []) => {
    if (text.includes('search_listings')) statements.push([text, [...values]]);
    return query(text, values);
  };
  await search(parameters);
  sql.query = query;
  return async () => {
    for (const [text, values] of statements) await query(text, values);
  };
}

const centre = [24.7, 46.7] as const;

function rectangle(size: number): Triangle[] {
  const [south, north, west, east] = [centre[0] - size, centre[0] + size, centre[1] - size, centre[1] + size];
  return [
    [north, east, north, west, south, east],
    [north, west, south, west, south, east],
  ];
}

function drawn(corners: number): Triangle[] {
  const corner = (n: number) => {
    const turn = (2 * Math.PI * n) / corners;
    const size = 0.1 + 0.02 * Math.sin(3 * turn);
    return [centre[0] + size * Math.sin(turn), centre[1] + size * Math.cos(turn)] as const;
  };
  return Array.from({ length: corners }, (_, n) => [...centre, ...corner(n), ...corner((n + 1) % corners)]);
}

type Case = { parameters: SearchParameters; margin?: number; maxMs?: number };
const cases: Record<string, Case> = {
  'A quarter': { parameters: { insidePolygon: rectangle(0.02) }, margin: 3 },
  'A city': { parameters: { insidePolygon: rectangle(0.2) }, margin: 3 },
  'A drawn area with 40 corners': { parameters: { insidePolygon: drawn(40) }, margin: 4 },
  'A price range': { parameters: { numericFilters: ['price >= 200000', 'price <= 600000'] }, maxMs: 50 },
  'A furnished flat by the month, where there are only studios': {
    parameters: { query: 'شقة للايجار شهري مفروشة', aroundLatLng: '24.7,46.7' },
    maxMs: 100,
  },
  'A common word': { parameters: { query: 'park' }, maxMs: 100 },
};

for (const [what, { parameters, margin = 0, maxMs }] of Object.entries(cases)) {
  const page = { ...parameters, hitsPerPage: 50 };
  // The server may be closing a connection that was idle while the plain statements ran, so try again.
  const { nbHits } = await search(page).catch(() => search(page));
  const duration = await medianTime(() => search(page));
  const bare = await medianTime(await statementsOf(page));
  const limit = (maxMs ?? bare + margin).toFixed(1);
  console.info(`${what}: ${nbHits} of ${listings} listings`);
  console.info(
    `  a page of 50: ${duration.toFixed(1)} ms (the SQL statements alone: ${bare.toFixed(1)} ms, limit ${limit} ms)`,
  );
}
await services.close();
