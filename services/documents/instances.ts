// Several instances of the services can share a PostgreSQL server. They notify each other of changed documents.

import type { Path } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import { logFailure } from '../logFailure.ts';
import type { Services } from '../Services.ts';
import { DatabaseUnavailableError } from '../sql/sql.ts';
import { batched } from './batched.ts';

const channel = 'documents';
/** Number of paths per notification. PostgreSQL limits a notification to less than 8,000 bytes. */
const pathsPerNotification = 5;
const retryDelayMs = 1000;

type ChangeListener = { onChange(path: Path): Promise<void>; onMissedChanges(): void };

/**
 * Returns a function that tells the other instances which documents have changed. The function does nothing if the
 * database is embedded, because there are no other instances then.
 */
export async function connectInstances(
  services: Services,
  listener: ChangeListener,
): Promise<(paths: Path[]) => Promise<void>> {
  if (!services.settings.databaseUrl) return async () => {};
  const instanceId = newId();
  const stopListening = await services.sql.listen(
    channel,
    (notification) => {
      const { from, paths } = JSON.parse(notification) as { from: string; paths: Path[] };
      if (from !== instanceId) for (const path of paths) listener.onChange(path).catch(listener.onMissedChanges);
    },
    listener.onMissedChanges,
  );
  services.onShutdown(stopListening);

  const notifyOthers: (paths: Path[]) => Promise<void> = batched(async (changes) => {
    const paths = [...new Set(changes.flat())];
    const notices: string[] = [];
    for (let n = 0; n < paths.length; n += pathsPerNotification)
      notices.push(JSON.stringify({ from: instanceId, paths: paths.slice(n, n + pathsPerNotification) }));
    await services.sql
      .query('SELECT pg_notify($1, notice) FROM unnest($2::text[]) AS notice', [channel, notices])
      .catch((error) => {
        logFailure(`Other instances could not be notified of changes to ${paths.join(' ')}:`, error);
        // Try again later. Otherwise, instances that are still connected to the database would miss the changes.
        if (error instanceof DatabaseUnavailableError) setTimeout(notifyOthers, retryDelayMs, paths).unref();
      });
  });
  return notifyOthers;
}
