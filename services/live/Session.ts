// One open app: who speaks through it, and what it has subscribed to.

import { setImmediate as nextRound } from 'node:timers/promises';
import type { WebSocket } from 'ws';
import { ServiceError } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import { type FromApp, type FromServices, longestMessage, tokenRefused } from '#wire/live.ts';
import { errorForApp } from '../errorForApp.ts';
import type { Caller, LiveTopic, Services } from '../Services.ts';
import { Turns } from '../Turns.ts';

type Subscription = { topic: string; body: Json; stop?: () => void };

const minute = 60_000;

/** Far above what an app needs at a time, a long list of chats included. */
const most = { atOnce: 4, subscriptions: 1000, unreadBytes: 32_000_000 };

export class Session {
  private token: string | undefined;
  private caller: Promise<Caller> = Promise.resolve({ uid: undefined });
  private readonly subscriptions = new Map<number, Subscription>();
  private isThere = true;
  private readonly turns = new Turns(most.atOnce);
  /** In letters, what was asked and is not answered yet. */
  private waiting = 0;
  /** When all that was sent is on its way. */
  private left: Promise<void> = Promise.resolve();

  constructor(
    private readonly socket: WebSocket,
    private readonly services: Pick<Services, 'identity'>,
    private readonly topics: ReadonlyMap<string, LiveTopic>,
  ) {
    const watch = setInterval(() => this.check(), minute).unref();
    socket.on('pong', () => {
      this.isThere = true;
    });
    socket.on('error', () => socket.terminate());
    socket.on('close', () => {
      clearInterval(watch);
      for (const id of [...this.subscriptions.keys()]) this.end(id);
    });
    socket.on('message', (data) => this.hear(String(data)));
  }

  private hear(text: string): void {
    if (text === '') {
      this.socket.send('');
      return;
    }
    const message = read(text);
    if (!message) this.socket.close(1008);
    else if ('token' in message) void this.speakFor(message.token ?? undefined);
    else if ('request' in message) void this.inTurn(() => this.answer(message), text.length);
    else if ('subscribe' in message) {
      const { subscribe: id, topic, body } = message;
      if (this.subscriptions.size >= most.subscriptions) {
        this.sendError(id, new ServiceError('too-large', 'Nobody can watch so much at once.'));
        return;
      }
      this.subscriptions.set(id, { topic, body });
      void this.begin(id, text.length);
    } else if ('end' in message) this.end(message.end);
  }

  /** An app that does not read its answers gets no others, and is no longer listened to once it has asked for much. */
  private async inTurn(work: () => Promise<void>, letters: number): Promise<void> {
    this.waiting += letters;
    if (this.waiting > longestMessage) this.socket.pause();
    await this.turns.take(async () => {
      await work();
      await this.left;
      // Others come in between.
      await nextRound();
    });
    this.waiting -= letters;
    if (this.waiting <= longestMessage) this.socket.resume();
  }

  private async speakFor(token: string | undefined): Promise<void> {
    const earlier = [...this.subscriptions.keys()];
    const before = this.caller;
    this.token = token;
    this.caller = this.callerOf(token);
    const [was, is] = await Promise.all([before, this.caller]);
    if (was.uid !== is.uid) for (const id of earlier) void this.begin(id);
  }

  /** With a refused token nothing is answered: the app comes back with another one and asks again. */
  private callerOf(token: string | undefined): Promise<Caller> {
    return this.services.identity.callerOf(token).catch((error: Error) => {
      this.socket.close(tokenRefused, error.message);
      return new Promise(() => {});
    });
  }

  private async answer({ request, topic, body, once }: Extract<FromApp, { request: number }>): Promise<void> {
    try {
      const caller = await this.caller;
      const answer = this.topics.get(topic)?.request;
      if (!answer) throw new ServiceError('invalid', `Nothing answers on "${topic}".`);
      this.send({ to: request, body: await answer(caller, body, once) });
    } catch (error) {
      this.sendError(request, error);
    }
  }

  /** Also begins a subscription anew, judged for the present caller. */
  private async begin(id: number, letters = 0): Promise<void> {
    const old = this.subscriptions.get(id);
    if (!old) return;
    old.stop?.();
    const subscription: Subscription = { topic: old.topic, body: old.body };
    this.subscriptions.set(id, subscription);
    await this.inTurn(() => this.tell(id, subscription), letters);
  }

  private async tell(id: number, subscription: Subscription): Promise<void> {
    const { topic, body } = subscription;
    const isCurrent = () => this.subscriptions.get(id) === subscription;
    if (!isCurrent() || this.socket.readyState !== this.socket.OPEN) return;
    const fail = (error: unknown) => {
      if (!isCurrent()) return;
      this.end(id);
      this.sendError(id, error);
    };
    try {
      const subscribe = this.topics.get(topic)?.subscribe;
      if (!subscribe) throw new ServiceError('invalid', `Nothing is told on "${topic}".`);
      const send = (body: Json) => isCurrent() && this.send({ to: id, body });
      const stop = await subscribe(await this.caller, body, { send, fail });
      if (isCurrent()) subscription.stop = stop;
      else stop();
    } catch (error) {
      fail(error);
    }
  }

  private end(id: number): void {
    this.subscriptions.get(id)?.stop?.();
    this.subscriptions.delete(id);
  }

  /** Whether the app is still there, and its token still good. */
  private check(): void {
    if (!this.isThere) this.socket.terminate();
    this.isThere = false;
    this.socket.ping();
    void this.callerOf(this.token);
  }

  private send(message: FromServices): void {
    const { socket } = this;
    if (socket.readyState !== socket.OPEN) return;
    if (socket.bufferedAmount > most.unreadBytes) socket.terminate();
    else this.left = new Promise((left) => socket.send(JSON.stringify(message), () => left()));
  }

  private sendError(to: number, error: unknown): void {
    const { code, message } = errorForApp(error, 'socket');
    this.send({ to, code, message });
  }
}

function read(text: string): FromApp | undefined {
  try {
    const message = text.length <= longestMessage && JSON.parse(text);
    return message && typeof message === 'object' ? message : undefined;
  } catch {
    return undefined;
  }
}
