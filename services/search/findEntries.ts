// A search as SQL. Whatever was asked travels as a parameter, keys included.

import type { SearchIndexName } from '#wire/search.ts';
import type { Querying } from '../sql/sql.ts';
import { type AddValue, distanceTo, liesAround, liesInside } from './area.ts';
import { commonNumbers } from './openIndex.ts';
import type { Search } from './readSearch.ts';

/** So many are sorted as a whole. Of more, the newest are found sooner by going back in time. */
const few = 5000;

export type Found = { count: number; ids: string[]; missesWords?: true };

/**
 * Counts all that fit, and names those of one page: the nearest first if there is a place, then the newest. Where no home has
 * all that was wished for, those wishes drop out that none fulfils, and a place that has no such home gives way to a wider one.
 */
export async function findEntries(sql: Querying, name: SearchIndexName, search: Search): Promise<Found> {
  const { must, wishes, places } = search.question;
  for (const [n, place] of places.entries()) {
    const fitting = (wishes: string[]): Wanted => ({
      ...search,
      ...(place.around && { around: place.around, radius: nearby, precision: 1 }),
      words: [...must, ...(place.marks ?? []), ...wishes],
    });
    const found = await findFitting(sql, name, fitting(wishes));
    if (found.count > 0) return n === 0 ? found : { ...found, missesWords: true };
    if (wishes.length === 0 || !(await isThere(sql, name, fitting([])))) continue;
    const fulfilled: string[] = [];
    for (const wish of wishes.slice(0, mostTried))
      if (await isThere(sql, name, fitting([...fulfilled, wish]))) fulfilled.push(wish);
    // Homes that have it all are elsewhere on the map.
    if (fulfilled.length === wishes.length) return found;
    return { ...(await findFitting(sql, name, fitting(fulfilled))), missesWords: true };
  }
  return { count: 0, ids: [] };
}

/** Nobody types as many, and a text that was pasted would keep all others waiting. */
const mostTried = 10;
/** In metres; what people in a large city call near. */
const nearby = 12_000;

type Wanted = Search & { words: string[] };

/** Whatever the map shows, so that the same words count as it moves on. */
async function isThere(sql: Querying, name: SearchIndexName, wanted: Wanted): Promise<boolean> {
  const values: unknown[] = [];
  const add: AddValue = (value, type) => `$${values.push(value)}::${type}`;
  const found = entriesThatFit(name, { ...wanted, triangles: undefined }, add);
  return (await sql.query(`SELECT 1 ${found} LIMIT 1`, values)).length > 0;
}

async function findFitting(sql: Querying, name: SearchIndexName, wanted: Wanted): Promise<Found> {
  const { around, precision, page, hitsPerPage, keys } = wanted;
  const values: unknown[] = [];
  const add: AddValue = (value, type) => `$${values.push(value)}::${type}`;
  const found = entriesThatFit(name, wanted, add);

  const [row] = await sql.query<{ count: number }>(`SELECT count(*)::int AS count ${found}`, values);
  const count = row?.count ?? 0;
  const skipped = page * hitsPerPage;
  if (keys?.length === 0 || skipped >= count) return { count, ids: [] };

  const steps = around && `floor(${distanceTo(around, add)} / ${add(precision, 'float8')})`;
  const rows = await sql.query<{ id: string }>(
    `WITH found AS ${count > few ? 'NOT ' : ''}MATERIALIZED (SELECT id, published, ${steps ?? 0} AS steps ${found})
     SELECT id FROM found ORDER BY ${steps ? 'steps, ' : ''}published DESC, id
     LIMIT ${add(hitsPerPage, 'int')} OFFSET ${add(skipped, 'bigint')}`,
    values,
  );
  return { count, ids: rows.map(({ id }) => id) };
}

function entriesThatFit(name: SearchIndexName, wanted: Wanted, add: AddValue): string {
  const { words, facets, ranges, triangles, around, radius } = wanted;
  const filters = [
    ...facets.filter((facet) => !isActive(facet)).map((facet) => `facets && ${add(facet, 'text[]')}`),
    ...ranges.map(({ key, is, bound }) => {
      const common = commonNumbers.find((one) => one === key);
      if (common) return `${is === '>=' ? 'most' : 'least'}_${common} ${is} ${add(bound, 'float8')}`;
      const numbers = `numbers -> ${add(key, 'text')}`;
      return `jsonb_path_exists(${numbers}, '$ ? (@ ${is} $bound)', ${add({ bound }, 'jsonb')})`;
    }),
    ...(words.length ? [`words @@ ${add(words.join(' & '), 'tsquery')}`] : []),
  ];
  const conditions = [
    ...filters,
    ...(facets.some(isActive) ? ['active'] : []),
    ...(triangles ? [liesInside(triangles, add)] : []),
    ...(around ? [liesAround(around, radius, add)] : []),
  ];
  return `FROM search_${name}${filters.length ? '_filters' : ''} WHERE ${conditions.join(' AND ') || 'true'}`;
}

/** Nearly every search asks for this, so it has a column of its own. */
function isActive(facet: string[]): boolean {
  return facet.length === 1 && facet[0] === 'is_active:true';
}
