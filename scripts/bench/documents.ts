// Measures reads and writes of documents through the services, compared with the plain SQL statement and an empty round
// trip. The services run in their own process. This process simulates all apps.

import { fileURLToPath } from 'node:url';
import { Connection } from '#platform/connection.ts';
import { Documents } from '#platform/documents.ts';
import { Identity } from '#platform/identity.ts';
import { Preferences } from '#platform/preferences.ts';
import { readSettings } from '#services/settings.ts';
import { startServices } from '#services/start.ts';
import { bareRoundTrip, median, middle, ms, timeOf, times, withServices } from '../measuring.ts';

const callers = 32;
const known = 1000;
const collection = 'users/sara/clients';

let changes = 0;
const client = () => ({ full_name: 'A client', phone_number: '+966500000001', notes: 'x'.repeat(300), n: ++changes });

/** Microseconds per call, with 32 callers in parallel. The first round is a warm-up. */
async function each(count: number, work: (n: number) => Promise<unknown>): Promise<number> {
  let taken = 0;
  for (const _ of [1, 2]) {
    const start = performance.now();
    let next = 0;
    const call = async () => {
      while (next < count) await work(next++);
    };
    await Promise.all(Array.from({ length: callers }, call));
    taken = performance.now() - start;
  }
  return Math.round((taken / count) * 1000);
}

async function serve(): Promise<void> {
  const { address, identity, sql } = await startServices(readSettings());
  const token = await identity.createCustomToken('sara');
  const write = `INSERT INTO documents VALUES ($1, $2, $3)
    ON CONFLICT (collection, id) DO UPDATE SET data = excluded.data`;
  const read = 'SELECT data FROM documents WHERE collection = $1 AND id = $2';
  const bareWrite = await each(4000, (n) => sql.query(write, [collection, `c${n % known}`, JSON.stringify(client())]));
  const bareRead = await each(4000, (n) => sql.query(read, [collection, `c${n % known}`]));
  const aloneRead = await median(() => sql.query(read, [collection, 'c1']));
  process.send?.({ address, token, bareWrite, bareRead, aloneRead });
}

type Floors = { address: string; token: string; bareWrite: number; bareRead: number; aloneRead: number };

async function measure({ token, bareWrite, bareRead, aloneRead }: Floors): Promise<void> {
  const identity = new Identity(new Preferences());
  await identity.signIn(token);
  const [writer, listener] = [new Documents(new Connection(identity)), new Documents(new Connection(identity))];
  const write = (n: number) => writer.write({ kind: 'merge', path: `${collection}/c${n}`, data: client() });

  const aWrite = await each(4000, (n) => write(n % known));
  const aRead = await each(8000, (n) => writer.read(`${collection}/c${n % known}`));
  console.info(`${callers} parallel requests`);
  console.info(`  a read: ${aRead} µs (the SQL statement alone: ${bareRead} µs, limit: 3 times that)`);
  console.info(`  a write: ${aWrite} µs (the SQL statement alone: ${bareWrite} µs, limit: 3 times that)`);

  const roundTrip = await bareRoundTrip();
  console.info('One request at a time');
  const one = await median(() => writer.read(`${collection}/c1`));
  const most = aloneRead + 2 * roundTrip;
  console.info(`  a read: ${ms(one)} (limit ${ms(most)}: the SQL statement and two round trips)`);
  let heard = () => {};
  const stop = listener.watch(`${collection}/c0`, () => heard());
  const heardOnce = () =>
    new Promise<void>((resolve) => {
      heard = resolve;
    });
  await heardOnce();
  const alone: number[] = [];
  const reached: number[] = [];
  for (let time = 0; time < times; time++) {
    alone.push(await timeOf(write(1)));
    const change = heardOnce();
    const written = write(0);
    reached.push(await timeOf(change));
    await written;
  }
  stop();
  console.info('Time until a change reaches another browser');
  const latest = 3 * roundTrip + middle(alone);
  console.info(`  ${ms(middle(reached))} (limit ${ms(latest)}: the write and three round trips)`);

  for (const count of [10, 1000]) {
    let woken = 0;
    const stops = Array.from({ length: count }, (_, n) => listener.watch(`${collection}/c${n}`, () => woken++));
    while (woken < count) await new Promise((resolve) => setImmediate(resolve));
    woken = 0;
    const cost = await median(() => write(Math.floor(Math.random() * 10)));
    await listener.read(`${collection}/c0`);
    console.info(`${count} listeners, each on its own document`);
    console.info(`  a write: ${ms(cost)}, notifies ${(woken / times).toFixed(2)} listeners`);
    for (const stop of stops) stop();
  }
}

await (process.argv[2] === 'serve' ? serve() : withServices(fileURLToPath(import.meta.url), measure));
