// Measures how long one user waits while others keep the services busy. First 32 users send the most expensive requests
// allowed, then a single user sends many requests over many connections.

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
import { type DocumentsRequest, documentsTopic, encodeQuery, encodeWrite } from '#wire/documentMessages.ts';
import { socketPath } from '#wire/live.ts';
import { newId } from '#wire/newId.ts';
import { medianOf, medianTime, ms, timeOf, withServices } from '../measuring.ts';

const others = 32;

async function serve(): Promise<void> {
  const { address, documents, identity, sql } = await startServices(readSettings());
  const ofParts = (parts: number) =>
    `(SELECT jsonb_agg(md5((n * part)::text)) FROM generate_series(1, ${parts}) AS part)`;
  await sql.query(
    `INSERT INTO documents SELECT 'campaigns', 'campaign' || n, jsonb_build_object('advertiser_uid', 'user' || n,
       'pages', ${ofParts(500)}) FROM generate_series(0, 700) AS n`,
  );
  // A document of 950 kB.
  await sql.query(
    `INSERT INTO documents SELECT 'campaigns', 'large', jsonb_build_object('pages', ${ofParts(26_000)})
     FROM generate_series(1, 1) AS n`,
  );
  await documents.write({ kind: 'replace', path: viewed, data: { advertiser_uid: 'user2' } });
  const tokens = Array.from({ length: others + 1 }, (_, n) => identity.createCustomToken(`user${n}`));
  process.send?.({ address, tokens: await Promise.all(tokens) });
}

async function signIn(customToken: string): Promise<Identity> {
  const identity = new Identity(new Preferences());
  await identity.signIn(customToken);
  return identity;
}

/** Connects without the app's own code, which would be busy decoding the answers. */
async function openSocket(identity: Identity): Promise<WebSocket> {
  const socket = new WebSocket(socketAddress(socketPath));
  await once(socket, 'open');
  socket.send(JSON.stringify({ token: await identity.token() }));
  return socket;
}

/** Sends `count` requests, at most `atOnce` of them in parallel, and resolves when the last answer has arrived. */
async function sendRequests(
  socket: WebSocket,
  createRequest: () => DocumentsRequest,
  count = 1,
  atOnce = 1,
): Promise<void> {
  let [sent, received] = [0, 0];
  const sendNext = () =>
    socket.send(JSON.stringify({ request: ++sent, topic: documentsTopic, body: createRequest(), once: newId() }));
  while (sent < atOnce) sendNext();
  await new Promise<void>((done) => {
    const onMessage = () => {
      if (sent < count) sendNext();
      if (++received < count) return;
      socket.off('message', onMessage);
      done();
    };
    socket.on('message', onMessage);
  });
}

/** The most expensive query allowed: reads and sorts all documents, and returns as much as one answer can hold. */
const mostExpensiveQuery = () => ({
  query: encodeQuery({ collection: 'campaigns', order: Array(10).fill({ key: 'pages' }), limit: 250 }),
});

const largeWrite = () => ({
  write: Array.from({ length: 400 }, () =>
    encodeWrite({ kind: 'create', path: `users/user1/clients/${newId()}`, data: { full_name: 'A client' } }),
  ),
});

const viewed = 'campaigns/viewed';

async function subscribeOften(socket: WebSocket, count: number): Promise<void> {
  const body = { read: viewed };
  await new Promise<void>((done) => {
    let received = 0;
    socket.on('message', () => ++received === count && done());
    for (let id = 1; id <= count; id++) socket.send(JSON.stringify({ subscribe: id, topic: documentsTopic, body }));
  });
}

async function measure({ tokens }: { address: string; tokens: string[] }): Promise<void> {
  const identities = await Promise.all(tokens.map(signIn));
  const [ownIdentity, ...otherIdentities] = identities as [Identity, Identity, Identity, ...Identity[]];
  const user = new Documents(new Connection(ownIdentity));
  const readDocument = () => user.read('campaigns/campaign0');
  const runQuery = () => user.query({ collection: 'regions', limit: 1 });
  const alone = await medianTime(readDocument);

  /** Repeats these requests one after the other until `work` is done. Returns a list of durations for each request. */
  async function measureDuring(work: Promise<unknown>[], ...requests: (() => Promise<unknown>)[]): Promise<number[][]> {
    let isOver = false;
    const over = Promise.all(work).then(() => {
      isOver = true;
    });
    const durations = requests.map((): number[] => []);
    while (!isOver) for (const [n, request] of requests.entries()) durations[n]?.push(await timeOf(request()));
    await over;
    return durations;
  }

  const sockets = (await Promise.all(otherIdentities.map(openSocket))) as [WebSocket, WebSocket, ...WebSocket[]];
  const oneRequest = await medianTime(() => sendRequests(sockets[0], mostExpensiveQuery), 5);
  const [reads = [], queries = []] = await measureDuring(
    sockets.map((socket) => sendRequests(socket, mostExpensiveQuery, 2)),
    readDocument,
    runQuery,
  );
  console.info(`While ${sockets.length} other users send the most expensive queries`);
  console.info(
    `  a read: ${ms(medianOf(reads))} (limit ${ms(oneRequest + alone)}: one of these queries, and a read without load)`,
  );
  console.info(`  a query: ${ms(medianOf(queries))} (limit ${ms(oneRequest + alone)})`);

  const [first, viewer] = sockets;
  const socketsOfOne = await Promise.all(Array.from({ length: 40 }, () => openSocket(otherIdentities[0])));
  async function measureReadsDuring(what: string, request: () => Promise<unknown>, work: () => Promise<unknown>[]) {
    const limit = 5 * (await medianTime(request, 20)) + alone;
    const [reads = []] = await measureDuring(work(), readDocument);
    console.info(`While one account ${what}`);
    console.info(
      `  a read: ${ms(medianOf(reads))} (limit ${ms(limit)}: five of these requests, and a read without load)`,
    );
    console.info(`  the slowest read: ${ms(Math.max(...reads))}`);
  }
  const large = () => ({ read: 'campaigns/large' });
  await measureReadsDuring(
    'reads a document of 950 kB, with four parallel requests on each of 40 connections',
    () => sendRequests(first, large),
    () => socketsOfOne.map((socket) => sendRequests(socket, large, 12, 4)),
  );
  await measureReadsDuring(
    'writes 400 documents per request, with four parallel requests on each of 40 connections',
    () => sendRequests(first, largeWrite),
    () => socketsOfOne.map((socket) => sendRequests(socket, largeWrite, 4, 4)),
  );
  const view = () => ({ write: [encodeWrite({ kind: 'update', path: viewed, data: { n: newId() } })] });
  await Promise.all(socketsOfOne.slice(0, 20).map((socket) => subscribeOften(socket, 1000)));
  await measureReadsDuring(
    'watches an advertisement 1,000 times on each of 20 connections, and the advertisement changes',
    () => sendRequests(viewer, view),
    () => [sendRequests(viewer, view, 30)],
  );
}

await (process.argv[2] === 'serve' ? serve() : withServices(fileURLToPath(import.meta.url), measure));
