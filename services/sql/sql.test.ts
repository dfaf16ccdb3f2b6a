import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { expect, test, vi } from 'vitest';
import { servicesForTests } from '#testing/services.ts';
import { openEmbedded } from './embedded.ts';

test('on a full disk writes say that they failed, reads are answered, and with space again all goes on', async () => {
  const logged = vi.spyOn(console, 'error').mockImplementation(() => {});
  const folder = await mkdtemp(join(tmpdir(), 'vorlen-full-'));
  let megabytesFree = 1000;
  const sql = await openEmbedded(folder, () => megabytesFree);
  await sql.run('CREATE TABLE things (n int)');
  const write = () => sql.query('INSERT INTO things VALUES (1)');
  await write();
  megabytesFree = 10;
  await expect(write()).rejects.toMatchObject({ code: 'failed' });
  await expect(sql.transaction((inner) => inner.query('DELETE FROM things'))).rejects.toMatchObject({ code: 'failed' });
  expect(await sql.query('SELECT n FROM things')).toEqual([{ n: 1 }]);
  megabytesFree = 1000;
  await write();
  expect(await sql.query('SELECT n FROM things')).toHaveLength(2);
  await sql.close();
  await rm(folder, { recursive: true });
  logged.mockRestore();
});

test.runIf(process.env.DATABASE_URL)(
  'a transaction that loses its connection fails, and nothing else does',
  async () => {
    const { sql } = await servicesForTests();
    const lost = sql.transaction(async (inner) => {
      const [own] = await inner.query('SELECT pg_backend_pid() AS pid');
      await sql.query('SELECT pg_terminate_backend($1)', [own?.pid]);
      await setTimeout(200);
      return inner.query('SELECT 1');
    });
    await expect(lost).rejects.toThrow();
    expect(await sql.query('SELECT 1 AS one')).toEqual([{ one: 1 }]);
  },
);
