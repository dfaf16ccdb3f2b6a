// Instances of the services that share a PostgreSQL server notify each other of changed documents.

import type { Path } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import { logFailure } from '../logFailure.ts';
import type { Services } from '../Services.ts';
import { gathered } from './gathered.ts';

const channel = 'documents';
/** Number of paths per notification. PostgreSQL limits a notification to less than 8,000 bytes. */
const pathsAtOnce = 5;

type Heard = { changed(path: Path): Promise<void>; missed(): void };

/**
 * Returns a function that notifies the other instances of changes. With an embedded database there are no other
 * instances, so it does nothing.
 */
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
  services.onShutdown(leave);

  return gathered(async (changes) => {
    const paths = [...new Set(changes.flat())];
    const notices: string[] = [];
    for (let n = 0; n < paths.length; n += pathsAtOnce)
      notices.push(JSON.stringify({ from: me, paths: paths.slice(n, n + pathsAtOnce) }));
    await services.sql
      .query('SELECT pg_notify($1, notice) FROM unnest($2::text[]) AS notice', [channel, notices])
      // The documents are stored. Other instances reload their live documents when they reconnect to the database.
      .catch((error) => logFailure(`Other instances could not be notified of changes to ${paths.join(' ')}:`, error));
  });
}
