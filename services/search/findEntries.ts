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
 * Counts all that fit, and names those of one page: the nearest first if there is a place, then the newest. Where no home
 * has all the words, those drop out that tell neither what it is nor where.
 */
export async function findEntries(sql: Querying, name: SearchIndexName, search: Search): Promise<Found> {
  const found = await findFitting(sql, name, search);
  const { telling, others } = search.question;
  if (found.count > 0 || telling.length === 0 || others.length === 0) return found;
  const held = await heldAmong(others, sql, name, search);
  if (held.length === others.length) return found;
  return { ...(await findFitting(sql, name, { ...search, question: { telling, others: held } })), missesWords: true };
}

/** Of the words that may drop out, those that homes have, wherever they are: so they are the same as the map moves on. */
async function heldAmong(others: string[], sql: Querying, name: SearchIndexName, search: Search): Promise<string[]> {
  const isHeld = async (others: string[]) => {
    const values: unknown[] = [];
    const question = { ...search.question, others };
    const anywhere = { ...search, question, triangles: undefined, around: undefined };
    const found = entriesThatFit(name, anywhere, (value, type) => `$${values.push(value)}::${type}`);
    return (await sql.query(`SELECT 1 ${found} LIMIT 1`, values)).length > 0;
  };
  if (!(await isHeld([]))) return others;
  const held: string[] = [];
  for (const other of others.slice(0, mostTried)) if (await isHeld([...held, other])) held.push(other);
  return held;
}

/** Nobody types as many, and a whole text that was pasted would keep all others waiting. */
const mostTried = 20;

async function findFitting(sql: Querying, name: SearchIndexName, search: Search): Promise<Found> {
  const { around, precision, page, hitsPerPage, keys } = search;
  const values: unknown[] = [];
  const add: AddValue = (value, type) => `$${values.push(value)}::${type}`;
  const found = entriesThatFit(name, search, add);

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

function entriesThatFit(name: SearchIndexName, search: Search, add: AddValue): string {
  const { question, facets, ranges, triangles, around, radius } = search;
  const words = [...question.telling, ...question.others];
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
