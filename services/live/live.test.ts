import { expect, test } from 'vitest';
import { WebSocket } from 'ws';
import { openApp } from '#testing/openApp.ts';
import { newPerson, servicesForTests } from '#testing/services.ts';
import { encodeQuery } from '#wire/documentMessages.ts';
import type { Condition } from '#wire/documents.ts';
import { type FromApp, type FromServices, socketPath } from '#wire/live.ts';

const { address, documents, sql } = await servicesForTests();

/** Speaks past the app's own code, which would read its answers. They are not packed unless that is asked for. */
async function connect(perMessageDeflate = false) {
  const socket = new WebSocket(address.replace('http', 'ws') + socketPath, { perMessageDeflate });
  await new Promise((open) => socket.on('open', open));
  const heard: FromServices[] = [];
  socket.on('message', (data) => heard.push(JSON.parse(String(data))));
  const say = (message: FromApp) => socket.send(JSON.stringify(message));
  return { socket, heard, say };
}

const advertiser = newPerson();
const store = (name: string, n: number, letters = 100_000) =>
  documents.write({
    kind: 'replace',
    path: `campaigns/${advertiser}${name}`,
    data: { advertiser_uid: advertiser, large: 'x'.repeat(letters), n },
  });

test('an app that reads late gets all answers, and others are served meanwhile', async () => {
  await Promise.all([0, 1, 2].map((n) => store(`campaign${n}`, n)));
  const { socket, heard, say } = await connect();
  socket.pause();
  const queries = 60;
  for (let id = 1; id <= queries; id++) {
    const where: Condition[] = [
      { key: 'advertiser_uid', is: 'equal', value: advertiser },
      { key: 'n', is: 'less', value: 10 + id },
    ];
    say({ subscribe: id, topic: 'documents', body: { query: encodeQuery({ collection: 'campaigns', where }) } });
  }
  const other = await openApp();
  expect(await other.documents.read(`campaigns/${advertiser}none`)).toBeUndefined();
  other.connection.close();
  socket.resume();
  await expect.poll(() => heard.length, { timeout: 20_000 }).toBe(queries);
  socket.close();
});

test('an app that reads nothing is hung up on before what waits for it fills the memory', async () => {
  const { socket, heard, say } = await connect();
  for (let id = 1; id <= 10; id++)
    say({ subscribe: id, topic: 'documents', body: { read: `campaigns/${advertiser}changing` } });
  await expect.poll(() => heard.length).toBe(10);
  socket.pause();
  for (let n = 0; n < 7; n++) await store('changing', n, 900_000);
  const closed = new Promise((close) => socket.on('close', close));
  socket.resume();
  await closed;
  expect(heard.length).toBeLessThan(80);
});

test('long answers travel packed', async () => {
  await store('long', 1);
  const { socket, heard, say } = await connect(true);
  const received = () => (socket as unknown as { _socket: { bytesRead: number } })._socket.bytesRead;
  const before = received();
  say({ subscribe: 1, topic: 'documents', body: { read: `campaigns/${advertiser}long` } });
  await expect.poll(() => heard.length).toBe(1);
  expect(JSON.stringify(heard).length).toBeGreaterThan(100_000);
  expect(received() - before).toBeLessThan(5000);
  socket.close();
});

test('what would find too much is refused, once and live; a page of it is not', async () => {
  const collection = `districts_v2/${newPerson('district')}/ratings`;
  const { documents: app, connection } = await openApp();
  await sql.query(`INSERT INTO documents SELECT $1, 'rating' || n, '{}' FROM generate_series(1, 20001) AS n`, [
    collection,
  ]);
  await expect(app.query({ collection })).rejects.toMatchObject({ code: 'too-large' });
  const told = new Promise((_, failed) => app.watchQuery({ collection }, () => {}, failed));
  await expect(told).rejects.toMatchObject({ code: 'too-large' });
  expect(await app.query({ collection, limit: 200 })).toHaveLength(200);
  // Stored, these take next to no room.
  await sql.query(
    `UPDATE documents SET data = jsonb_build_object('a', repeat('x', 900000))
    WHERE collection = $1 AND id IN ('rating1', 'rating2', 'rating3', 'rating4', 'rating5', 'rating6')`,
    [collection],
  );
  const where: Condition[] = [{ key: 'a', is: 'greater', value: '' }];
  await expect(app.query({ collection, where, limit: 6 })).rejects.toMatchObject({ code: 'too-large' });
  expect(await app.query({ collection, where, limit: 5 })).toHaveLength(5);
  connection.close();
});

test('nobody asks or watches without end', async () => {
  const where: Condition[] = Array(5000).fill({ key: 'advertiser_uid', is: 'equal', value: advertiser });
  const { documents: app, connection } = await openApp();
  await expect(app.query({ collection: 'campaigns', where })).rejects.toMatchObject({ code: 'too-large' });
  connection.close();

  const { socket, heard, say } = await connect();
  for (let id = 1; id <= 1001; id++) say({ subscribe: id, topic: 'documents', body: { read: 'regions/none' } });
  await expect.poll(() => heard.length, { timeout: 20_000 }).toBe(1001);
  expect(heard.filter((message) => 'code' in message)).toMatchObject([{ to: 1001, code: 'too-large' }]);
  socket.close();
});
