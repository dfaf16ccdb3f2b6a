// Regular maintenance of the embedded database: trims its log and removes outdated rows. A PostgreSQL server does this
// by itself.

import type { PGlite } from '@electric-sql/pglite';

const minute = 60_000;

type Space = {
  /** Whether the log may be trimmed. On a completely full disk, this would crash the engine. */
  mayTrim(): boolean;
  mayWrite(): boolean;
};

/** Starts the maintenance. Returns a function that stops it. */
export function keepClear(database: PGlite, { mayTrim, mayWrite }: Space): () => void {
  // The first run cleans every table, because a crash loses the statistics about outdated rows.
  let worthIt = 'true';
  const clear = async () => {
    // A checkpoint frees disk space, so it also runs while writes are refused.
    if (mayTrim()) await database.exec('CHECKPOINT');
    if (!mayWrite()) return;
    const { rows } = await database.query<{ name: string }>(
      `SELECT quote_ident(relname) AS name FROM pg_stat_user_tables WHERE ${worthIt}`,
    );
    // One table at a time, so that other queries can run in between.
    for (const { name } of rows) await database.exec(`VACUUM (ANALYZE) ${name}`);
    worthIt = 'n_dead_tup > 1000 + n_live_tup / 5';
  };
  const timer = setInterval(() => clear().catch(() => {}), minute).unref();
  return () => clearInterval(timer);
}
