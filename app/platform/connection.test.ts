import { once } from 'node:events';
import type { AddressInfo } from 'node:net';
import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { type RawData, WebSocket, WebSocketServer } from 'ws';
import { Increment } from '#wire/documents.ts';
import { socketPath } from '#wire/live.ts';
import { openApp } from '../testing/openApp.ts';
import { servicesForTests, uniqueId } from '../testing/services.ts';
import { setServicesAddress } from './address.ts';
import { Connection, type TokenProvider } from './connection.ts';
import { Documents } from './documents.ts';

/** Proxy between the app and the services whose connections a test can cut. */
class Network {
  private server: WebSocketServer | undefined;
  private port = 0;
  readonly sentByApp: string[] = [];
  /** Cuts the connection instead of delivering the next answer for which this returns true. */
  dropsAnswer: (answer: string) => boolean = () => false;
  /** Messages for which this returns true are delayed until `deliverDelayed` is called, even after a reconnect. */
  delaysMessage: (sent: string) => boolean = () => false;
  deliverDelayed = async () => {};

  constructor(private readonly services: string) {}

  async open(): Promise<void> {
    this.server = new WebSocketServer({ port: this.port, host: '127.0.0.1' });
    await once(this.server, 'listening');
    this.port = (this.server.address() as AddressInfo).port;
    setServicesAddress(`http://127.0.0.1:${this.port}`);
    this.server.on('connection', (app) => {
      const services = new WebSocket(this.services.replace('http', 'ws') + socketPath);
      const opened = once(services, 'open');
      app.on('message', async (data: RawData) => {
        this.sentByApp.push(String(data));
        await opened;
        if (this.delaysMessage(String(data))) this.deliverDelayed = () => sendLate(services, String(data));
        else services.send(String(data));
      });
      services.on('message', (data) => {
        const isLost = this.dropsAnswer(String(data));
        if (isLost) this.dropsAnswer = () => false;
        if (isLost) app.terminate();
        else app.send(String(data));
      });
      services.on('close', (code, reason) => app.close(code < 4000 ? 1000 : code, reason));
      app.on('close', () => this.delaysMessage('') || services.close());
    });
  }

  async cut(): Promise<void> {
    for (const app of this.server?.clients ?? []) app.terminate();
    const closed = new Promise((resolve) => this.server?.close(resolve));
    await closed;
  }
}

async function sendLate(services: WebSocket, text: string): Promise<void> {
  if (services.readyState !== WebSocket.OPEN) return;
  const response = Promise.race([once(services, 'message'), once(services, 'close')]);
  services.send(text);
  await response;
  services.close();
}

let network: Network;
let app: Awaited<ReturnType<typeof openApp>>;
let uid: string;

beforeEach(async () => {
  const services = await servicesForTests();
  uid = uniqueId();
  await services.documents.write({ kind: 'replace', path: `users/${uid}`, data: { uid } });
  app = await openApp(uid);
  network = new Network(services.address);
  await network.open();
});

afterEach(async () => {
  vi.useRealTimers();
  app.connection.close();
  await network.cut();
  setServicesAddress((await servicesForTests()).address);
});

test('a write whose answer is lost is sent again, and executed only once', async () => {
  const { documents } = app;
  network.dropsAnswer = (answer) => 'to' in JSON.parse(answer);
  await documents.write({ kind: 'merge', path: `users/${uid}`, data: { user_visits_count: new Increment(1) } });
  expect(network.sentByApp.filter((sent) => sent.includes('user_visits_count'))).toHaveLength(2);
  expect(await documents.read(`users/${uid}`)).toEqual({ uid, user_visits_count: 1 });
});

test('after a reconnect, a listener gets the current state, but no state twice', async () => {
  const services = await servicesForTests();
  const write = (brief: string) => services.documents.write({ kind: 'merge', path: `users/${uid}`, data: { brief } });
  const received: unknown[] = [];
  await write('one');
  app.documents.watch(`users/${uid}`, (user) => received.push(user?.brief));
  await vi.waitFor(() => expect(received).toEqual(['one']));

  await network.cut();
  await network.open();
  await app.documents.read(`users/${uid}`);
  expect(received).toEqual(['one']);

  await network.cut();
  await write('two');
  await write('three');
  await network.open();
  await vi.waitFor(() => expect(received).toEqual(['one', 'three']));
});

test('without a connection a request fails as offline after a few seconds', async () => {
  await network.cut();
  vi.useFakeTimers({ toFake: ['setTimeout', 'clearTimeout'] });
  const failed = vi.fn();
  app.documents.read(`users/${uid}`).catch(failed);
  await vi.advanceTimersByTimeAsync(3000);
  expect(failed).not.toHaveBeenCalled();
  await vi.advanceTimersByTimeAsync(3000);
  expect(failed).toHaveBeenCalledWith(expect.objectContaining({ code: 'offline' }));
});

test('a delayed write that the app has given up on does not overwrite newer ones', async () => {
  const write = (brief: string) =>
    app.documents.write({ kind: 'update', path: `users/${uid}`, data: { brief } }).catch(({ code }) => code);
  await write('as it was');
  network.delaysMessage = (sent) => !sent || sent.includes('first');
  const first = write('first');
  await vi.waitFor(() => expect(network.sentByApp.at(-1)).toContain('first'));
  app.connection.close();
  expect(await first).toBe('offline');
  await write('second');
  await network.deliverDelayed();
  expect(await app.documents.read(`users/${uid}`)).toMatchObject({ brief: 'second' });
});

test('once the services are back after a long outage, the next request reaches them immediately', async () => {
  const received = vi.fn();
  app.documents.watch(`users/${uid}`, received);
  await vi.waitFor(() => expect(received).toHaveBeenCalled());
  Object.assign(app.connection, { failures: 9 });
  await network.cut();
  await vi.waitFor(() => expect(Object(app.connection).reconnectTimer).toBeDefined());
  await network.open();
  expect(await app.documents.read(`users/${uid}`)).toEqual({ uid });
});

test('listeners to the same document share a subscription, which ends when the last one unsubscribes', async () => {
  const received: string[] = [];
  const listen = (name: string) => app.documents.watch(`users/${uid}`, () => received.push(name));
  const unsubscribers = [listen('a'), listen('b')];
  await vi.waitFor(() => expect(received).toEqual(['a', 'b']));
  unsubscribers.push(listen('c'));
  await vi.waitFor(() => expect(received).toEqual(['a', 'b', 'c']));
  for (const unsubscribe of unsubscribers) unsubscribe();
  await app.documents.read(`users/${uid}`);
  const kinds = network.sentByApp.map((sent) => Object.keys(JSON.parse(sent))[0]);
  expect(kinds).toEqual(['token', 'subscribe', 'end', 'request']);
});

test('access of listeners is checked again when the user changes', async () => {
  const services = await servicesForTests();
  await services.documents.write({ kind: 'merge', path: `users/${uid}/clients/one`, data: { full_name: 'A client' } });
  await services.documents.write({ kind: 'merge', path: `users/${uid}`, data: { uid, device_id: 'phone' } });
  const received: unknown[] = [];
  app.documents.watch(`users/${uid}`, (user) => received.push(user));
  app.documents.watch(
    `users/${uid}/clients/one`,
    (client) => received.push(client),
    (error) => received.push(error),
  );
  await vi.waitFor(() => expect(received).toHaveLength(2));
  app.identity.signOut();
  await vi.waitFor(() => expect(received).toHaveLength(4));
  expect(received.slice(2)).toEqual(expect.arrayContaining([{ uid }, expect.objectContaining({ code: 'refused' })]));
});

test('a forged token is rejected, and the app asks for another one', async () => {
  const refused: unknown[] = [];
  const forger: TokenProvider = {
    uid,
    token: async (token) => {
      if (token) refused.push(token);
      return token ? undefined : 'forged';
    },
    listen: () => () => {},
  };
  const connection = new Connection(forger);
  const write = new Documents(connection).write({ kind: 'merge', path: `users/${uid}`, data: { brief: 'forged' } });
  await expect(write).rejects.toMatchObject({ code: 'refused' });
  connection.close();
  expect(refused).toEqual(['forged']);
  expect(await app.documents.read(`users/${uid}`)).toEqual({ uid });
});

test.each([
  ['an empty request', null],
  ['an unknown operation', { guess: 'users' }],
  ['a path that is not a string', { read: 5 }],
  ['an empty query', { query: null }],
  ['a condition without a value', { query: { collection: 'users', where: [{ key: 'a', is: 'equal' }], order: [] } }],
  ['a write without data', { write: [{ kind: 'merge', path: 'users/a' }] }],
  ['an invalid timestamp', { write: [{ kind: 'merge', path: 'users/a', data: { a: { '@time': ['now'] } } }] }],
])('a malformed request is answered as invalid: %s', async (_, body) => {
  await expect(app.connection.request('documents', body)).rejects.toMatchObject({ code: 'invalid' });
});
