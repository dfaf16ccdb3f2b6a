// Several instances of the services on one PostgreSQL server tell each other which documents have changed.

import type { Path } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import { logFailure } from '../logFailure.ts';
import type { Services } from '../Services.ts';
import { gathered } from './gathered.ts';

const channel = 'documents';
/** PostgreSQL takes less than 8,000 bytes at once. */
const pathsAtOnce = 5;

type Heard = { changed(path: Path): Promise<void>; missed(): void };

/** Answers how to tell the others. With a database of its own, an instance is alone. */
export async function joinInstances(services: Services, heard: Heard): Promise<(paths: Path[]) => Promise<void>> {
  if (!services.settings.databaseUrl) return async () => {};
  const me = newId();
  const leave = await services.sql.listen(
    channel,
    (notice) => {
      const { from, paths } = JSON.parse(notice) as { from: string; paths: Path[] };
      if (from !== me) for (const path of paths) heard.changed(path).catch(heard.missed);
    },
    heard.missed,
  );
  services.atEnd(leave);

  return gathered(async (changes) => {
    const paths = [...new Set(changes.flat())];
    const notices: string[] = [];
    for (let n = 0; n < paths.length; n += pathsAtOnce)
      notices.push(JSON.stringify({ from: me, paths: paths.slice(n, n + pathsAtOnce) }));
    await services.sql
      .query('SELECT pg_notify($1, notice) FROM unnest($2::text[]) AS notice', [channel, notices])
      // The documents are stored; whoever hears nothing now looks again when the database is back.
      .catch((error) => logFailure(`Other instances were not told of ${paths.join(' ')}`, error));
  });
}
