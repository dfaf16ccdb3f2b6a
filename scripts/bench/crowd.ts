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
import { median, middle, ms, timeOf, withServices } from '../measuring.ts';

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

/** Sends `times` requests, at most `atOnce` of them in parallel, and resolves with the last answer. */
async function ask(socket: WebSocket, question: () => DocumentsRequest, times = 1, atOnce = 1): Promise<void> {
  let [asked, answered] = [0, 0];
  const next = () =>
    socket.send(JSON.stringify({ request: ++asked, topic: documentsTopic, body: question(), once: newId() }));
  while (asked < atOnce) next();
  await new Promise<void>((done) => {
    const hear = () => {
      if (asked < times) next();
      if (++answered < times) return;
      socket.off('message', hear);
      done();
    };
    socket.on('message', hear);
  });
}

/** The most expensive query allowed: reads and sorts all documents, and returns as much as one answer can hold. */
const dearest = () => ({
  query: encodeQuery({ collection: 'campaigns', order: Array(10).fill({ key: 'pages' }), limit: 250 }),
});

const manySmall = () => ({
  write: Array.from({ length: 400 }, () =>
    encodeWrite({ kind: 'create', path: `users/user1/clients/${newId()}`, data: { full_name: 'A client' } }),
  ),
});

const viewed = 'campaigns/viewed';

async function watchOften(socket: WebSocket, times: number): Promise<void> {
  const body = { read: viewed };
  await new Promise<void>((done) => {
    let told = 0;
    socket.on('message', () => ++told === times && done());
    for (let id = 1; id <= times; id++) socket.send(JSON.stringify({ subscribe: id, topic: documentsTopic, body }));
  });
}

async function measure({ tokens }: { address: string; tokens: string[] }): Promise<void> {
  const identities = await Promise.all(tokens.map(signIn));
  const [own, ...theirs] = identities as [Identity, Identity, Identity, ...Identity[]];
  const person = new Documents(new Connection(own));
  const reading = () => person.read('campaigns/campaign0');
  const looking = () => person.query({ collection: 'regions', limit: 1 });
  const alone = await median(reading);

  /** Measures how long each of the questions takes, one after the other, until the others' `work` is done. */
  async function waitBeside(work: Promise<unknown>[], ...questions: (() => Promise<unknown>)[]): Promise<number[][]> {
    let isOver = false;
    const over = Promise.all(work).then(() => {
      isOver = true;
    });
    const taken = questions.map((): number[] => []);
    while (!isOver) for (const [n, question] of questions.entries()) taken[n]?.push(await timeOf(question()));
    await over;
    return taken;
  }

  const crowd = (await Promise.all(theirs.map(openSocket))) as [WebSocket, WebSocket, ...WebSocket[]];
  const piece = await median(() => ask(crowd[0], dearest), 5);
  const [reads = [], queries = []] = await waitBeside(
    crowd.map((socket) => ask(socket, dearest, 2)),
    reading,
    looking,
  );
  console.info(`While ${crowd.length} other users send the most expensive queries`);
  console.info(
    `  a read: ${ms(middle(reads))} (limit ${ms(piece + alone)}: one of these queries, and a read without load)`,
  );
  console.info(`  a query: ${ms(middle(queries))} (limit ${ms(piece + alone)})`);

  const [first, viewer] = crowd;
  const many = await Promise.all(Array.from({ length: 40 }, () => openSocket(theirs[0])));
  async function besideOne(what: string, piece: () => Promise<unknown>, work: () => Promise<unknown>[]) {
    const most = 5 * (await median(piece, 20)) + alone;
    const [reads = []] = await waitBeside(work(), reading);
    console.info(`While one account ${what}`);
    console.info(`  a read: ${ms(middle(reads))} (limit ${ms(most)}: five of these requests, and a read without load)`);
    console.info(`  the slowest read: ${ms(Math.max(...reads))}`);
  }
  const large = () => ({ read: 'campaigns/large' });
  await besideOne(
    'reads a document of 950 kB, with four parallel requests on each of 40 connections',
    () => ask(first, large),
    () => many.map((socket) => ask(socket, large, 12, 4)),
  );
  await besideOne(
    'writes 400 documents per request, with four parallel requests on each of 40 connections',
    () => ask(first, manySmall),
    () => many.map((socket) => ask(socket, manySmall, 4, 4)),
  );
  const view = () => ({ write: [encodeWrite({ kind: 'update', path: viewed, data: { n: newId() } })] });
  await Promise.all(many.slice(0, 20).map((socket) => watchOften(socket, 1000)));
  await besideOne(
    'watches an advertisement 1,000 times on each of 20 connections, and the advertisement changes',
    () => ask(viewer, view),
    () => [ask(viewer, view, 30)],
  );
}

await (process.argv[2] === 'serve' ? serve() : withServices(fileURLToPath(import.meta.url), measure));
