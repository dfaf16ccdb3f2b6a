// The search service: the documents of some collections, found by text, filters and place.

import type { JsonMap } from '#wire/documentMessages.ts';
import { ServiceError } from '#wire/documents.ts';
import { decodeMap } from '#wire/encoding.ts';
import { type SearchAnswer, type SearchIndexName, searchIndexes } from '#wire/search.ts';
import { limitBody } from '../http.ts';
import type { Services, StartService } from '../Services.ts';
import { findEntries } from './findEntries.ts';
import { indexes } from './indexes.ts';
import { openIndex } from './openIndex.ts';
import { readSearch, type Search } from './readSearch.ts';

export const startSearch: StartService = async (services) => {
  for (const name of searchIndexes) await openIndex(services, name);

  services.http.post('/services/search/:index', limitBody(200_000), async (context) => {
    const name = searchIndexes.find((known) => known === context.req.param('index'));
    if (!name) throw new ServiceError('missing', `The search indexes are ${searchIndexes.join(' and ')}.`);
    const search = readSearch(await context.req.json().catch(() => undefined));
    return context.json(await answer(services, name, search));
  });
};

/**
 * Lists and maps show neither the QR code nor the filled-in form, which make most of a document. Only a card without a
 * thumbnail takes its picture from the form, if that is no larger than forms are. Left out here, they are not even read.
 */
const shortened = `
  SELECT id, data - CASE
    WHEN data->'has_thumbnail' = 'true' OR pg_column_size(data->'pages') > 100000 THEN '{qr_image,pages}'
    ELSE '{qr_image}'::text[] END AS data
  FROM documents WHERE collection = $1 AND id = ANY($2::text[])`;

async function answer({ sql }: Services, name: SearchIndexName, search: Search): Promise<SearchAnswer> {
  const { collection, hitOf, shown = [] } = indexes[name];
  const { count, ids } = await findEntries(sql, name, { ...search, facets: [...search.facets, ...shown] });
  const found = await sql.read<{ id: string; data: JsonMap }>(shortened, [collection, ids]);
  const documents = new Map(found.map(({ id, data }) => [id, data]));
  const hits = ids.flatMap((id) => {
    const document = documents.get(id);
    return document ? [hitOf(decodeMap(document))] : [];
  });
  const { page, hitsPerPage, keys } = search;
  return {
    hits: keys
      ? hits.map((hit) => Object.fromEntries(Object.entries(hit).filter(([key]) => keys.includes(key))))
      : hits,
    nbHits: count,
    nbPages: Math.ceil(count / hitsPerPage),
    page,
    hitsPerPage,
  };
}
