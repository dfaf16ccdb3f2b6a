// How long one person waits while 32 others ask for the dearest things that are allowed, beside one such question alone.

import { once } from 'node:events';
import { fileURLToPath } from 'node:url';
import { WebSocket } from 'ws';
import { socketAddress } from '#platform/address.ts';
import { Connection } from '#platform/connection.ts';
import { Documents } from '#platform/documents.ts';
import { Identity } from '#platform/identity.ts';
import { Preferences } from '#platform/preferences.ts';
import { readSettings } from '#services/settings.ts';
import { startServices } from '#services/start.ts';
import { documentsTopic, encodeQuery } from '#wire/documentMessages.ts';
import { socketPath } from '#wire/live.ts';
import { newId } from '#wire/newId.ts';
import { median, middle, ms, timeOf, withServices } from '../measuring.ts';

const others = 32;
const questionsOfEach = 2;

async function serve(): Promise<void> {
  const { address, identity, sql } = await startServices(readSettings());
  await sql.query(
    `INSERT INTO documents SELECT 'campaigns', 'campaign' || n, jsonb_build_object('advertiser_uid', 'user' || n,
       'pages', (SELECT jsonb_agg(md5((n * part)::text)) FROM generate_series(1, 500) AS part))
     FROM generate_series(0, 700) AS n`,
  );
  const tokens = Array.from({ length: others + 1 }, (_, n) => identity.createCustomToken(`user${n}`));
  process.send?.({ address, tokens: await Promise.all(tokens) });
}

async function openApp(token: string): Promise<Documents> {
  const identity = new Identity(new Preferences());
  await identity.signIn(token);
  return new Documents(new Connection(identity));
}

/** Past the app's own code, which would have much work with the answers. */
async function openSocket(token: string): Promise<WebSocket> {
  const identity = new Identity(new Preferences());
  await identity.signIn(token);
  const socket = new WebSocket(socketAddress(socketPath));
  await once(socket, 'open');
  socket.send(JSON.stringify({ token: await identity.token() }));
  return socket;
}

/** Reads and sorts all that there is, and gets as much as one answer can hold. */
async function askForMuch(socket: WebSocket): Promise<void> {
  const query = encodeQuery({ collection: 'campaigns', order: Array(10).fill({ key: 'pages' }), limit: 250 });
  socket.send(JSON.stringify({ request: 1, topic: documentsTopic, body: { query }, once: newId() }));
  await once(socket, 'message');
}

async function measure({ tokens }: { address: string; tokens: string[] }): Promise<void> {
  const [own, ...others] = tokens as [string, string, ...string[]];
  const person = await openApp(own);
  const crowd = (await Promise.all(others.map(openSocket))) as [WebSocket, ...WebSocket[]];
  const reading = () => person.read('campaigns/campaign0');
  const looking = () => person.query({ collection: 'regions', limit: 1 });
  const alone = await median(reading);
  const dear: number[] = [];
  for (let time = 0; time < 5; time++) dear.push(await timeOf(askForMuch(crowd[0])));

  let asking = crowd.length;
  const asked = crowd.map(async (socket) => {
    for (let time = 0; time < questionsOfEach; time++) await askForMuch(socket);
    asking--;
  });
  const reads: number[] = [];
  const queries: number[] = [];
  while (asking > 0) {
    reads.push(await timeOf(reading()));
    queries.push(await timeOf(looking()));
  }
  await Promise.all(asked);
  const most = ms(middle(dear) + alone);
  console.info(`While ${crowd.length} others ask for the dearest things`);
  console.info(`  a read: ${ms(middle(reads))} (at most ${most}: one of their questions, and the same alone)`);
  console.info(`  a query: ${ms(middle(queries))} (at most ${most})`);
}

await (process.argv[2] === 'serve' ? serve() : withServices(fileURLToPath(import.meta.url), measure));
