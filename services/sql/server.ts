// A PostgreSQL server, which several instances of the services can share. It may restart at any time.

import { setTimeout as pause } from 'node:timers/promises';
import pg from 'pg';
import { StartError } from '../StartError.ts';
import { DatabaseAway, type Querying, type Row, type Sql } from './sql.ts';

/** In milliseconds. A restart takes a few seconds. */
const patience = 10_000;

export async function openServer(url: string): Promise<Sql> {
  const pool = new pg.Pool({ connectionString: url, max: 20 });
  pool.on('error', logLoss);

  /** While the server restarts, people wait for it. Nothing has been asked of it yet, so nothing is done twice. */
  async function connect(): Promise<pg.PoolClient> {
    for (const end = performance.now() + patience; ; await pause(200))
      try {
        return await pool.connect();
      } catch (error) {
        if (!isAway(error) || performance.now() > end) throw error;
      }
  }

  async function withConnection<T>(work: (sql: Querying) => Promise<T>): Promise<T> {
    const client = await connect().catch(rethrow);
    // Between two statements nobody else hears of a lost connection. The next statement then fails.
    let lost: Error | undefined;
    const lose = (error: Error) => {
      lost = error;
    };
    client.on('error', lose);
    const query = async <R extends Row>(text: string, values?: unknown[]) => {
      try {
        return (await client.query<R>(text, values)).rows;
      } catch (error) {
        if (isAway(error)) lose(error as Error);
        return rethrow(error);
      }
    };
    try {
      return await work({ query });
    } finally {
      client.off('error', lose);
      client.release(lost);
    }
  }

  try {
    (await connect()).release();
  } catch (error) {
    // Where nothing listens at any address of a host, only the code says so.
    const { message, code } = error as NodeJS.ErrnoException;
    throw new StartError(`The database that DATABASE_URL names cannot be used: ${message || code}.`);
  }

  const query: Querying['query'] = (text, values) => withConnection((sql) => sql.query(text, values));
  return {
    query,
    read: query,
    transaction: (work) =>
      withConnection(async (sql) => {
        try {
          await sql.query('BEGIN');
          const result = await work(sql);
          await sql.query('COMMIT');
          return result;
        } catch (error) {
          await sql.query('ROLLBACK').catch(() => {});
          throw error;
        }
      }),
    run: async (script) => {
      // Instances that start at the same time make their tables one after the other.
      await query(`SELECT pg_advisory_xact_lock(1); ${script}`);
    },
    listen: async (channel, heard, missed) => {
      let client: pg.Client;
      let ended = false;
      const connect = async () => {
        client = new pg.Client({ connectionString: url });
        client.on('notification', (notice) => heard(notice.payload ?? ''));
        client.on('error', logLoss);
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

/** Nobody answers, or the server says that it stops or starts. */
function isAway(error: unknown): boolean {
  const { code = '', message } = error as NodeJS.ErrnoException;
  return /^(E(?!RR_)[A-Z_]+|57P0[123])$/.test(code) || /^(Connection terminated|Client )/.test(message);
}

/** As it is, or as what everybody knows it by. */
function rethrow(error: unknown): never {
  throw isAway(error) ? new DatabaseAway('The database cannot be reached.', { cause: error }) : error;
}

function logLoss(error: Error): void {
  console.error('database connection', error.message);
}
