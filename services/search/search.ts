// The search service: the documents of some collections, found by text, filters and place.

import { setImmediate as nextRound } from 'node:timers/promises';
import type { JsonMap } from '#wire/documentMessages.ts';
import { ServiceError } from '#wire/documents.ts';
import { decodeMap } from '#wire/encoding.ts';
import { type SearchAnswer, type SearchIndexName, searchIndexes } from '#wire/search.ts';
import { guestOf, limitBody, requestOf } from '../http.ts';
import { tokenOf } from '../identity/identity.ts';
import type { Services, StartService } from '../Services.ts';
import { findEntries } from './findEntries.ts';
import { indexes } from './indexes.ts';
import { openIndex } from './openIndex.ts';
import { readSearch, type Search } from './readSearch.ts';

/** Of one caller, far above what an app asks at once. A search can be long, and many that wait would fill the memory. */
const mostWaiting = 200;

export const startSearch: StartService = async (services) => {
  for (const name of searchIndexes) await openIndex(services, name);

  services.http.post('/services/search/:index', limitBody(200_000), async (context) => {
    const name = searchIndexes.find((known) => known === context.req.param('index'));
    if (!name) throw new ServiceError('missing', `The search indexes are ${searchIndexes.join(' and ')}.`);
    const search = readSearch(await context.req.json().catch(() => undefined));
    // Everybody finds the same, so nobody needs a sign-in that still holds.
    const { uid } = await services.identity.callerOf(tokenOf(context)).catch(() => ({ uid: undefined }));
    const lane = uid ?? guestOf(requestOf(context), services.settings);
    if (services.gate.waitingIn(lane) >= mostWaiting) throw new ServiceError('failed', 'You ask for too much at once.');
    return context.json(await services.gate.take(() => answer(services, name, search), [lane]));
  });
};

/**
 * Lists and maps show neither the QR code nor the filled-in form, which make most of a document. Only a card without a
 * thumbnail takes its picture from the form, if that is no larger than forms are. Left out here, they are not even read.
 */
const shortened = `
  WITH short AS MATERIALIZED (
    SELECT id, data - CASE
      WHEN $3::boolean OR data->'has_thumbnail' = 'true' OR pg_column_size(data->'pages') > 100000 THEN '{qr_image,pages}'
      ELSE '{qr_image}'::text[] END AS data
    FROM documents WHERE collection = $1 AND id = ANY($2::text[])
  )
  SELECT id, data, pg_column_size(data) AS size FROM short`;

/** So many are read at once: others are answered in between. */
const atOnce = 50;
/** In bytes; several times what all hits of the largest search take. */
const largestAnswer = 40_000_000;

async function readShortened(
  { sql }: Services,
  { collection, ids, keys }: { collection: string; ids: string[]; keys: string[] | undefined },
): Promise<Map<string, JsonMap>> {
  const isWithoutForm = keys !== undefined && !keys.includes('pages');
  const documents = new Map<string, JsonMap>();
  let size = 0;
  for (let start = 0; start < ids.length; start += atOnce) {
    if (start > 0) await nextRound();
    const some = [collection, ids.slice(start, start + atOnce), isWithoutForm];
    for (const found of await sql.read<{ id: string; data: JsonMap; size: number }>(shortened, some)) {
      documents.set(found.id, found.data);
      size += found.size;
    }
    if (size > largestAnswer) throw new ServiceError('too-large', 'This finds too much to be sent at once.');
  }
  return documents;
}

async function answer(services: Services, name: SearchIndexName, search: Search): Promise<SearchAnswer> {
  const { collection, hitOf, shown = [] } = indexes[name];
  const wanted = { ...search, facets: [...search.facets, ...shown] };
  const { count, ids, missesWords, missesFilter, isFar, chosen } = await findEntries(services.sql, name, wanted);
  const { page, hitsPerPage, keys } = search;
  const documents = await readShortened(services, { collection, ids, keys });
  const hits = ids.flatMap((id) => {
    const document = documents.get(id);
    return document ? [hitOf(decodeMap(document))] : [];
  });
  return {
    hits: keys
      ? hits.map((hit) => Object.fromEntries(Object.entries(hit).filter(([key]) => keys.includes(key))))
      : hits,
    nbHits: count,
    nbPages: Math.ceil(count / hitsPerPage),
    page,
    hitsPerPage,
    ...(missesWords && { missesWords }),
    ...(missesFilter && { missesFilter }),
    ...(isFar && { isFar }),
    ...(chosen && { chosen }),
  };
}
