// Measures reads and writes of documents through the services, compared with the plain SQL statement and an empty round
// trip. The services run in their own process. This process simulates all apps.

import { fileURLToPath } from 'node:url';
import { Connection } from '#platform/connection.ts';
import { Documents } from '#platform/documents.ts';
import { Identity } from '#platform/identity.ts';
import { Preferences } from '#platform/preferences.ts';
import { readSettings } from '#services/settings.ts';
import { startServices } from '#services/start.ts';
import { bareRoundTrip, medianOf, medianTime, ms, runs, timeOf, withServices } from '../measuring.ts';

const callers = 32;
const documentCount = 1000;
const collection = 'users/sara/clients';

let changes = 0;
const client = () => ({ full_name: 'A client', phone_number: '+966500000001', notes: 'x'.repeat(300), n: ++changes });

/** Returns the microseconds that each call takes, with 32 callers in parallel. The first round is a warm-up. */
async function microsecondsPerCall(count: number, work: (n: number) => Promise<unknown>): Promise<number> {
  let duration = 0;
  for (const _ of [1, 2]) {
    const start = performance.now();
    let next = 0;
    const call = async () => {
      while (next < count) await work(next++);
    };
    await Promise.all(Array.from({ length: callers }, call));
    duration = performance.now() - start;
  }
  return Math.round((duration / count) * 1000);
}

async function serve(): Promise<void> {
  const { address, identity, sql } = await startServices(readSettings());
  const token = await identity.createCustomToken('sara');
  const write = `INSERT INTO documents VALUES ($1, $2, $3)
    ON CONFLICT (collection, id) DO UPDATE SET data = excluded.data`;
  const read = 'SELECT data FROM documents WHERE collection = $1 AND id = $2';
  const bareWrite = await microsecondsPerCall(4000, (n) =>
    sql.query(write, [collection, `c${n % documentCount}`, JSON.stringify(client())]),
  );
  const bareRead = await microsecondsPerCall(4000, (n) => sql.query(read, [collection, `c${n % documentCount}`]));
  const aloneRead = await medianTime(() => sql.query(read, [collection, 'c1']));
  process.send?.({ address, token, bareWrite, bareRead, aloneRead });
}

type Baselines = { address: string; token: string; bareWrite: number; bareRead: number; aloneRead: number };

async function measure({ token, bareWrite, bareRead, aloneRead }: Baselines): Promise<void> {
  const identity = new Identity(new Preferences());
  await identity.signIn(token);
  const [writer, listener] = [new Documents(new Connection(identity)), new Documents(new Connection(identity))];
  const write = (n: number) => writer.write({ kind: 'merge', path: `${collection}/c${n}`, data: client() });

  const writeTime = await microsecondsPerCall(4000, (n) => write(n % documentCount));
  const readTime = await microsecondsPerCall(8000, (n) => writer.read(`${collection}/c${n % documentCount}`));
  console.info(`${callers} parallel requests`);
  console.info(`  a read: ${readTime} µs (the SQL statement alone: ${bareRead} µs, limit: 3 times that)`);
  console.info(`  a write: ${writeTime} µs (the SQL statement alone: ${bareWrite} µs, limit: 3 times that)`);

  const roundTrip = await bareRoundTrip();
  console.info('One request at a time');
  const one = await medianTime(() => writer.read(`${collection}/c1`));
  const readLimit = aloneRead + 2 * roundTrip;
  console.info(`  a read: ${ms(one)} (limit ${ms(readLimit)}: the SQL statement and two round trips)`);
  let onChange = () => {};
  const stop = listener.watch(`${collection}/c0`, () => onChange());
  const nextChange = () =>
    new Promise<void>((resolve) => {
      onChange = resolve;
    });
  await nextChange();
  const writeTimes: number[] = [];
  const reachTimes: number[] = [];
  for (let time = 0; time < runs; time++) {
    writeTimes.push(await timeOf(write(1)));
    const change = nextChange();
    const written = write(0);
    reachTimes.push(await timeOf(change));
    await written;
  }
  stop();
  console.info('Time until a change reaches another browser');
  const changeLimit = 3 * roundTrip + medianOf(writeTimes);
  console.info(`  ${ms(medianOf(reachTimes))} (limit ${ms(changeLimit)}: the write and three round trips)`);

  for (const count of [10, 1000]) {
    let notified = 0;
    const stops = Array.from({ length: count }, (_, n) => listener.watch(`${collection}/c${n}`, () => notified++));
    while (notified < count) await new Promise((resolve) => setImmediate(resolve));
    notified = 0;
    const cost = await medianTime(() => write(Math.floor(Math.random() * 10)));
    await listener.read(`${collection}/c0`);
    console.info(`${count} listeners, each on its own document`);
    console.info(`  a write: ${ms(cost)}, notifies ${(notified / runs).toFixed(2)} listeners`);
    for (const stop of stops) stop();
  }
}

await (process.argv[2] === 'serve' ? serve() : withServices(fileURLToPath(import.meta.url), measure));
