// Collects errors that the app reports. Anyone can send reports, so their size and number are limited.

import { createHash } from 'node:crypto';
import type { CrashReport } from '#wire/crashes.ts';
import { ServiceError } from '#wire/documents.ts';
import { limitBody } from '../http.ts';
import type { StartService } from '../Services.ts';
import type { Sql } from '../sql/sql.ts';

const maxCrashes = 500;
const maxLengths: Record<keyof CrashReport, number> = { message: 500, stack: 6000, build: 100, page: 200 };

export type Crash = CrashReport & { id: string; times: number; first: Date; latest: Date };

export const startCrashes: StartService = async ({ sql, http }) => {
  // Reports of the same error in the same build share a row.
  await sql.run(`CREATE TABLE IF NOT EXISTS crashes (
    id text PRIMARY KEY,
    message text NOT NULL,
    stack text NOT NULL,
    build text NOT NULL,
    page text NOT NULL,
    times integer NOT NULL DEFAULT 1,
    first timestamptz NOT NULL DEFAULT now(),
    latest timestamptz NOT NULL DEFAULT now()
  )`);

  http.post('/services/crashes', limitBody(32_000), async (context) => {
    const { message, stack, build, page } = readReport(await context.req.json().catch(() => undefined));
    const id = createHash('sha256')
      .update(JSON.stringify([message, stack, build]))
      .digest('hex')
      .slice(0, 20);
    await sql.query(
      `INSERT INTO crashes (id, message, stack, build, page) VALUES ($1, $2, $3, $4, $5)
       ON CONFLICT (id) DO UPDATE SET times = crashes.times + 1, latest = now(), page = excluded.page`,
      [id, message, stack, build, page],
    );
    await sql.query('DELETE FROM crashes WHERE id IN (SELECT id FROM crashes ORDER BY latest DESC OFFSET $1)', [
      maxCrashes,
    ]);
    return context.body(null, 204);
  });
};

function readReport(body: unknown): CrashReport {
  const report = Object(body);
  const fields = Object.entries(maxLengths).map(([name, length]) => {
    const text = report[name];
    if (typeof text !== 'string') throw new ServiceError('invalid', `A report needs the text "${name}".`);
    // Text in PostgreSQL cannot contain null characters.
    return [name, text.replaceAll('\0', '').slice(0, length)];
  });
  return Object.fromEntries(fields);
}

export function listCrashes(sql: Sql): Promise<Crash[]> {
  return sql.query<Crash>('SELECT * FROM crashes ORDER BY latest DESC');
}

export async function deleteCrash(sql: Sql, id: string): Promise<void> {
  await sql.query('DELETE FROM crashes WHERE id = $1', [id]);
}
