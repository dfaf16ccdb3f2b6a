// A PostgreSQL server, which several instances of the services can share. It may restart at any time.

import pg from 'pg';
import type { Querying, Row, Sql } from './sql.ts';

export async function openServer(url: string): Promise<Sql> {
  const pool = new pg.Pool({ connectionString: url, max: 20 });
  pool.on('error', logLoss);
  const on = (client: pg.Pool | pg.PoolClient): Querying => ({
    query: async <R extends Row>(text: string, values?: unknown[]) => (await client.query<R>(text, values)).rows,
  });
  const { query } = on(pool);
  return {
    query,
    read: query,
    transaction: async (work) => {
      const client = await pool.connect();
      // Between two statements nobody else hears of a lost connection. The next statement then fails.
      let lost: Error | undefined;
      const lose = (error: Error) => {
        lost = error;
      };
      client.on('error', lose);
      try {
        await client.query('BEGIN');
        const result = await work(on(client));
        await client.query('COMMIT');
        return result;
      } catch (error) {
        await client.query('ROLLBACK').catch(lose);
        throw error;
      } finally {
        client.off('error', lose);
        client.release(lost);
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

function logLoss(error: Error): void {
  console.error('database connection', error.message);
}
