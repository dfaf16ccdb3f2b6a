import { once } from 'node:events';
import { mkdir, mkdtemp, readdir, readlink, rm, symlink, writeFile } from 'node:fs/promises';
import { type AddressInfo, connect, createServer, type Socket } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { setTimeout } from 'node:timers/promises';
import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { StartError } from '../StartError.ts';
import { openEmbedded } from './embedded.ts';
import { openServer } from './server.ts';
import { DatabaseUnavailableError } from './sql.ts';

beforeEach(() => void vi.spyOn(console, 'error').mockImplementation(() => {}));
afterEach(() => vi.restoreAllMocks());

test('on a full disk writes fail and reads work; once there is space again, writes work too', {
  timeout: 60_000,
}, async () => {
  const folder = await mkdtemp(join(tmpdir(), 'vorlen-full-'));
  // Folders left by an interrupted start.
  for (const unfinished of ['database.new', 'database']) await mkdir(join(folder, unfinished));
  await writeFile(join(folder, 'database.new', 'pg_wal'), '');
  let megabytesFree = 1000;
  const open = () => openEmbedded(folder, () => megabytesFree);
  const sql = await open();
  await sql.run('CREATE TABLE things (n int)');
  const write = () => sql.query('INSERT INTO things VALUES (1)');
  await write();
  megabytesFree = 10;
  await expect(write()).rejects.toMatchObject({ code: 'failed' });
  await expect(sql.transaction((inner) => inner.query('DELETE FROM things'))).rejects.toMatchObject({ code: 'failed' });
  expect(await sql.query('SELECT n FROM things')).toEqual([{ n: 1 }]);
  megabytesFree = 1000;
  await write();
  await sql.close();

  megabytesFree = 10;
  await expect(open()).rejects.toThrow('is full');
  megabytesFree = 1000;
  const again = await open();
  expect(await again.query('SELECT n FROM things')).toHaveLength(2);
  await again.close();
  await rm(folder, { recursive: true });
});

test('starting never removes a link or folder that may hold a database', async () => {
  const folder = await mkdtemp(join(tmpdir(), 'vorlen-disk-'));
  const [database, disk] = [join(folder, 'database'), join(folder, 'disk')];
  const isRefused = () => expect(openEmbedded(folder)).rejects.toThrow(StartError);
  await symlink(disk, database);
  await isRefused();
  await mkdir(disk);
  await writeFile(join(disk, 'PG_VERSION'), '');
  await isRefused();
  expect(await readlink(database)).toBe(disk);

  await rm(database);
  await mkdir(join(database, 'copy'), { recursive: true });
  await isRefused();
  expect(await readdir(database)).toEqual(['copy']);
  await rm(folder, { recursive: true });
});

const { DATABASE_URL = '' } = process.env;

describe.runIf(DATABASE_URL)('a database server', () => {
  test('that restarts only fails the running statements, and later ones wait for it', async () => {
    const open = new Set<Socket>();
    const proxy = createServer((client) => {
      const { hostname, port } = new URL(DATABASE_URL);
      const server = connect(Number(port), hostname);
      for (const socket of [client, server]) {
        open.add(socket);
        socket.on('error', () => {});
        socket.on('close', () => [client, server].forEach((either) => void either.destroy()));
      }
      client.pipe(server).pipe(client);
    });
    await once(proxy.listen(0, '127.0.0.1'), 'listening');
    const { port } = proxy.address() as AddressInfo;
    const stop = () => {
      proxy.close();
      for (const socket of open) socket.destroy();
    };
    stop();

    const url = new URL(DATABASE_URL);
    url.host = `127.0.0.1:${port}`;
    const opening = openServer(url.href);
    await setTimeout(300);
    proxy.listen(port, '127.0.0.1');
    const sql = await opening;
    const running = [sql.query('SELECT pg_sleep(10)'), sql.transaction((inner) => inner.query('SELECT pg_sleep(10)'))];
    const lost = Promise.all(running.map((query) => expect(query).rejects.toThrow(DatabaseUnavailableError)));
    await setTimeout(300);
    stop();
    await lost;
    const waiting = [sql.query('SELECT 1 AS one'), sql.transaction((inner) => inner.query('SELECT 1 AS one'))];
    await setTimeout(300);
    proxy.listen(port, '127.0.0.1');
    expect(await Promise.all(waiting)).toEqual([[{ one: 1 }], [{ one: 1 }]]);
    await sql.close();
    stop();
  });

  test('that cannot be used fails the start immediately', async () => {
    const opening = openServer(`${DATABASE_URL}_that_is_missing`);
    await expect(opening).rejects.toThrow(StartError);
    await expect(opening).rejects.toThrow('DATABASE_URL');
  }, 5000);

  test('that closes a connection between two statements fails only that transaction', async () => {
    const sql = await openServer(DATABASE_URL);
    const lost = sql.transaction(async (inner) => {
      const [own] = await inner.query('SELECT pg_backend_pid() AS pid');
      await sql.query('SELECT pg_terminate_backend($1)', [own?.pid]);
      await setTimeout(200);
      return inner.query('SELECT 1');
    });
    await expect(lost).rejects.toThrow(DatabaseUnavailableError);
    expect(await sql.query('SELECT 1 AS one')).toEqual([{ one: 1 }]);
    await sql.close();
  });
});
