/*
 * Kills a services process in the middle of a stream of writes, starts a second one with the same
 * data folder and port, and compares what the clients were told with what is stored. Eight loops
 * write through one connection while another connection watches the user document. The loops
 * record confirmed and failed rounds, which give the bounds for the checks at the end.
 */
import { type ChildProcess, fork } from 'node:child_process';
import { once } from 'node:events';
import { mkdtemp, rm } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { fileURLToPath } from 'node:url';
import { afterAll, beforeAll, expect, test, vi } from 'vitest';
import { setServicesAddress } from '#platform/address.ts';
import { Connection } from '#platform/connection.ts';
import { Documents } from '#platform/documents.ts';
import { Identity } from '#platform/identity.ts';
import { Preferences } from '#platform/preferences.ts';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import { Increment } from '#wire/documents.ts';

/** Time for open apps to reconnect. They wait up to ten seconds between attempts. */
const reconnectTimeoutMs = 20_000;

const uid = uniqueId();
const clientsPath = `users/${uid}/clients`;
let folder: string;
let running: ChildProcess;

beforeAll(async () => {
  await servicesForTests();
  folder = await mkdtemp(join(tmpdir(), 'vorlen-crash-'));
});

afterAll(async () => {
  running?.kill('SIGKILL');
  // The test pointed the clients at a forked process that is now killed, so switch back to the
  // shared test services.
  setServicesAddress((await servicesForTests()).address);
  await rm(folder, { recursive: true, force: true });
});

async function start(port: string, which: 'first' | 'second') {
  running = fork(fileURLToPath(new URL('crash.process.ts', import.meta.url)), [which, uid], {
    env: { ...process.env, PORT: port, DATA_DIR: folder, SEEDS: 'off' },
    execArgv: ['--import', 'tsx'],
  });
  const [started] = await once(running, 'message');
  return started as { address: string; token: string };
}

test('when the services are killed during writes, no confirmed write is lost and open apps reconnect', async () => {
  const { address, token } = await start('0', 'first');
  setServicesAddress(address);
  const identity = new Identity(new Preferences());
  await identity.signIn(token);
  const connections = [new Connection(identity), new Connection(identity)] as const;
  const [writer, listener] = connections.map((connection) => new Documents(connection)) as [Documents, Documents];

  const heard: string[] = [];
  listener.watch(`users/${uid}`, (user) => heard.push(JSON.stringify(user)));
  const answered: string[] = [];
  let unanswered = 0;
  let isWriting = true;
  const write = async () => {
    while (isWriting)
      try {
        const visit = { user_visits_count: new Increment(1) };
        await writer.write({ kind: 'merge', path: `users/${uid}`, data: visit });
        // A round counts as answered only after both writes are confirmed. If the increment
        // succeeds and this addition fails, the round counts as unanswered.
        answered.push(await writer.add(clientsPath, { full_name: 'A client' }));
      } catch {
        unanswered++;
      }
  };
  const stream = Promise.all(Array.from({ length: 8 }, write));

  await vi.waitFor(() => expect(answered.length).toBeGreaterThan(100), reconnectTimeoutMs);
  running.kill('SIGKILL');
  await once(running, 'exit');
  const before = answered.length;
  // The clients are not told a new address, so the second process must listen on the port that the
  // system chose for the first.
  await start(new URL(address).port, 'second');
  await vi.waitFor(() => expect(answered.length).toBeGreaterThan(before + 100), reconnectTimeoutMs);
  isWriting = false;
  // Each loop finishes its current round, so both counters are final before the checks.
  await stream;

  const clients = await writer.query({ collection: clientsPath });
  expect(clients.map(({ id }) => id)).toEqual(expect.arrayContaining(answered));
  const count = Number((await writer.read(`users/${uid}`))?.user_visits_count);
  expect(count).toBeGreaterThanOrEqual(answered.length);
  // A failed round may still have stored its increment. With 210 answered and 8 unanswered rounds,
  // any count from 210 to 218 is right.
  expect(count).toBeLessThanOrEqual(answered.length + unanswered);

  await vi.waitFor(() => expect(heard.at(-1)).toContain(`"user_visits_count":${count}`), reconnectTimeoutMs);
  // The count only rises, so a text that occurs twice would mean that the same state was reported
  // again.
  expect(heard).toEqual([...new Set(heard)]);

  // Interrupted triggers run again after the crash. On a database server this takes longer, because the killed process
  // has claimed them for up to 20 seconds.
  await vi.waitFor(async () => {
    const marked = await writer.query({
      collection: clientsPath,
      where: [{ key: 'marked', is: 'equal', value: true }],
    });
    // The trigger never gets as far as marking in the first process, so these marks come from the
    // second one, even for clients added before the crash.
    expect(marked).toHaveLength(clients.length);
  }, 40_000);
  for (const connection of connections) connection.close();
}, 120_000);
