// A server trims its log by itself, and clears away what was changed and deleted. The embedded engine has nobody else for
// it.

import type { PGlite } from '@electric-sql/pglite';

const minute = 60_000;

type Space = {
  /** The engine does not survive it on a disk without any space at all. */
  mayTrim(): boolean;
  mayWrite(): boolean;
};

/** Answers how to stop. */
export function keepClear(database: PGlite, { mayTrim, mayWrite }: Space): () => void {
  // A crash loses the counts of what there is to clear, so the first time every table has its turn.
  let worthIt = 'true';
  const clear = async () => {
    // This makes space, so it does not wait for some.
    if (mayTrim()) await database.exec('CHECKPOINT');
    if (!mayWrite()) return;
    const { rows } = await database.query<{ name: string }>(
      `SELECT quote_ident(relname) AS name FROM pg_stat_user_tables WHERE ${worthIt}`,
    );
    // One at a time: others are served in between.
    for (const { name } of rows) await database.exec(`VACUUM (ANALYZE) ${name}`);
    worthIt = 'n_dead_tup > 1000 + n_live_tup / 5';
  };
  const timer = setInterval(() => clear().catch(() => {}), minute).unref();
  return () => clearInterval(timer);
}
