// Connects to a PostgreSQL server. Several instances of the services can share it, and it may restart at any time.

import { setTimeout as pause } from 'node:timers/promises';
import pg from 'pg';
import { StartError } from '../StartError.ts';
import { DatabaseAway, type Querying, type Row, type Sql } from './sql.ts';

/** How long to wait for a connection, in milliseconds. A restart of the server takes a few seconds. */
const patience = 10_000;

export async function openServer(url: string): Promise<Sql> {
  const pool = new pg.Pool({ connectionString: url, max: 20 });
  pool.on('error', logLoss);

  /** Retries while the server restarts. This is safe because no statement has been sent yet. */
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
    // If the connection is lost between two statements, only this event reports it. The next statement then fails.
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
    // If no address of the host accepts a connection, the error has a code but no message.
    const { message, code } = error as NodeJS.ErrnoException;
    throw new StartError(`Cannot connect to the database given by DATABASE_URL: ${message || code}.`);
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
      // The lock makes instances that start at the same time create their tables one after the other.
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

/** Whether the error means that the server is unreachable, shutting down or starting up. */
function isAway(error: unknown): boolean {
  const { code = '', message } = error as NodeJS.ErrnoException;
  return /^(E(?!RR_)[A-Z_]+|57P0[123])$/.test(code) || /^(Connection terminated|Client )/.test(message);
}

/** Throws the error again, as a `DatabaseAway` if the database cannot be reached. */
function rethrow(error: unknown): never {
  throw isAway(error) ? new DatabaseAway('The database cannot be reached.', { cause: error }) : error;
}

function logLoss(error: Error): void {
  console.error('Lost the connection to the database:', error.message);
}
