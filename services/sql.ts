// One SQL dialect on two engines: PostgreSQL inside this process, or a server when a DATABASE_URL is set.

import { mkdir } from 'node:fs/promises';
import { join } from 'node:path';
import { PGlite } from '@electric-sql/pglite';
import pg from 'pg';
import { holdFolder } from './holdFolder.ts';
import type { Settings } from './settings.ts';

export type Row = Record<string, unknown>;

export interface Querying {
  query<R extends Row = Row>(text: string, values?: unknown[]): Promise<R[]>;
}

export interface Sql extends Querying {
  transaction<T>(work: (sql: Querying) => Promise<T>): Promise<T>;
  /** Several statements without values, for making tables. */
  run(script: string): Promise<void>;
  /** NOTIFY from any instance on the same database arrives here. After a lost connection some may have been missed. */
  listen(channel: string, heard: (payload: string) => void, missed?: () => void): Promise<() => Promise<void>>;
  close(): Promise<void>;
}

export function openSql(settings: Pick<Settings, 'dataDir' | 'databaseUrl'>): Promise<Sql> {
  return settings.databaseUrl ? openServer(settings.databaseUrl) : openInProcess(settings.dataDir);
}

async function openInProcess(dataDir: string | undefined): Promise<Sql> {
  const folder = dataDir && join(dataDir, 'database');
  if (folder) await mkdir(folder, { recursive: true });
  const letGo = folder && (await holdFolder(folder));
  const database = await PGlite.create(folder ?? 'memory://');
  // A server clears away by itself what was changed and deleted; here nobody else does.
  const clearing = setInterval(() => database.exec('VACUUM').catch(() => {}), 3_600_000).unref();
  return {
    query: async <R extends Row>(text: string, values?: unknown[]) => (await database.query<R>(text, values)).rows,
    transaction: (work) =>
      database.transaction((inner) =>
        work({
          query: async <R extends Row>(text: string, values?: unknown[]) => (await inner.query<R>(text, values)).rows,
        }),
      ) as ReturnType<typeof work>,
    run: async (script) => {
      await database.exec(script);
    },
    listen: (channel, heard) => database.listen(channel, heard),
    close: async () => {
      clearInterval(clearing);
      await database.close();
      if (letGo) letGo();
    },
  };
}

async function openServer(url: string): Promise<Sql> {
  const pool = new pg.Pool({ connectionString: url, max: 20 });
  pool.on('error', (error) => console.error('database connection', error.message));
  const on = (client: pg.Pool | pg.PoolClient): Querying => ({
    query: async <R extends Row>(text: string, values?: unknown[]) => (await client.query<R>(text, values)).rows,
  });
  return {
    ...on(pool),
    transaction: async (work) => {
      const client = await pool.connect();
      try {
        await client.query('BEGIN');
        const result = await work(on(client));
        await client.query('COMMIT');
        return result;
      } catch (error) {
        await client.query('ROLLBACK').catch(() => {});
        throw error;
      } finally {
        client.release();
      }
    },
    run: async (script) => {
      // Instances that start at the same time make their tables one after the other.
      await pool.query(`SELECT pg_advisory_xact_lock(1); ${script}`);
    },
    listen: async (channel, heard, missed) => {
      let client: pg.Client;
      let ended = false;
      const connect = async () => {
        client = new pg.Client({ connectionString: url });
        client.on('notification', (notice) => heard(notice.payload ?? ''));
        client.on('error', (error) => console.error('database connection', error.message));
        await client.connect();
        await client.query(`LISTEN ${pg.escapeIdentifier(channel)}`);
        client.once('end', () => ended || again());
      };
      const again = () =>
        setTimeout(async () => {
          try {
            if (ended) return;
            await connect();
            missed?.();
          } catch {
            again();
          }
        }, 1000);
      await connect();
      return async () => {
        ended = true;
        await client.end();
      };
    },
    close: () => pool.end(),
  };
}
