// One-time codes by SMS. Whoever types one back has the phone with that number. There is no network to send them
// through: the console shows what would arrive.

import { randomInt } from 'node:crypto';
import type { Services, StartService } from '../Services.ts';
import type { Sql } from '../sql.ts';

export const startCodes: StartService = async ({ sql }) => {
  await sql.run(`
    CREATE TABLE IF NOT EXISTS codes (
      id bigint GENERATED ALWAYS AS IDENTITY PRIMARY KEY,
      number text NOT NULL,
      code text NOT NULL,
      sent timestamptz NOT NULL DEFAULT now(),
      tries int NOT NULL DEFAULT 0,
      is_used boolean NOT NULL DEFAULT false
    );
    CREATE INDEX IF NOT EXISTS codes_number ON codes (number, id);
    DELETE FROM codes WHERE sent < now() - interval '1 day';
  `);
};

/** A new code ends the older ones of its number. */
const isLatest = 'id = (SELECT max(id) FROM codes AS same WHERE same.number = codes.number)';
const isGood = `NOT is_used AND tries < 5 AND sent > now() - interval '5 minutes' AND ${isLatest}`;
const isFresh = `sent > now() - interval '45 seconds'`;
/** Of the last hour, since a code of the number was last confirmed. */
const unconfirmed = `
  SELECT count(*)::int AS count FROM codes WHERE number = $1 AND sent > now() - interval '1 hour'
  AND id > coalesce((SELECT max(id) FROM codes WHERE number = $1 AND is_used), 0)`;
const mostUnconfirmed = 5;

/** Answers whether a code is on its way. One that was sent a moment ago stays good, and no other follows it. */
export async function sendCode({ sql, switches }: Services, number: string): Promise<boolean> {
  if (!(await switches.isOn('sms'))) return false;
  return sql.transaction(async ({ query }) => {
    // Who asks twice at once gets one.
    await query('SELECT pg_advisory_xact_lock(hashtext($1))', [number]);
    const onItsWay = await query(`SELECT id FROM codes WHERE number = $1 AND ${isFresh} AND ${isGood}`, [number]);
    if (onItsWay.length) return true;
    const [sent] = await query<{ count: number }>(unconfirmed, [number]);
    if (sent && sent.count >= mostUnconfirmed) return false;
    const code = String(randomInt(10_000)).padStart(4, '0');
    await query('INSERT INTO codes (number, code) VALUES ($1, $2)', [number, code]);
    return true;
  });
}

/** A code that is right is used up by it. Without one to compare with, the answer is 'expired'. */
export async function checkCode(sql: Sql, number: string, code: string): Promise<'right' | 'wrong' | 'expired'> {
  // Counted before it is compared: many tries at once gain nothing.
  const [tried] = await sql.query<{ id: string; code: string }>(
    `UPDATE codes SET tries = tries + 1 WHERE number = $1 AND ${isGood} RETURNING id, code`,
    [number],
  );
  if (!tried) return 'expired';
  if (tried.code !== code) return 'wrong';
  const used = await sql.query(`UPDATE codes SET is_used = true WHERE id = $1 AND NOT is_used RETURNING id`, [
    tried.id,
  ]);
  return used.length ? 'right' : 'expired';
}

export type SentCode = { id: string; number: string; code: string; sent: Date; state: 'waits' | 'used' | 'over' };

/** The newest first. */
export function listCodes(sql: Sql): Promise<SentCode[]> {
  return sql.query<SentCode>(`
    SELECT id::text, number, code, sent,
      CASE WHEN is_used THEN 'used' WHEN ${isGood} THEN 'waits' ELSE 'over' END AS state
    FROM codes ORDER BY codes.id DESC LIMIT 50`);
}
