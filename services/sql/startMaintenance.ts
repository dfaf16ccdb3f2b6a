// Regular maintenance of the embedded database: trims its log and removes outdated rows. A PostgreSQL server does this
// by itself.

import type { PGlite } from '@electric-sql/pglite';

const minuteMs = 60_000;

type DiskSpace = {
  /** Whether the log can be trimmed. On a completely full disk, trimming it would crash the engine. */
  canTrimLog(): boolean;
  canWrite(): boolean;
};

/** Maintains the database every minute. Returns a function that stops this. */
export function startMaintenance(database: PGlite, { canTrimLog, canWrite }: DiskSpace): () => void {
  // If the server crashed before this start, the statistics about outdated rows are lost. So the first run cleans every
  // table.
  let vacuumCondition = 'true';
  const maintain = async () => {
    // A checkpoint trims the log. This frees disk space, so it also runs while writes are refused.
    if (canTrimLog()) await database.exec('CHECKPOINT');
    if (!canWrite()) return;
    const { rows } = await database.query<{ name: string }>(
      `SELECT quote_ident(relname) AS name FROM pg_stat_user_tables WHERE ${vacuumCondition}`,
    );
    // One table at a time, so that other queries can run in between.
    for (const { name } of rows) await database.exec(`VACUUM (ANALYZE) ${name}`);
    vacuumCondition = 'n_dead_tup > 1000 + n_live_tup / 5';
  };
  const timer = setInterval(() => maintain().catch(() => {}), minuteMs).unref();
  return () => clearInterval(timer);
}
