// The single WebSocket connection between this app and the services. It reconnects automatically. Requests without an
// answer are sent again with the same id, so that the services never execute them twice.

import { ServiceError } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import { type FromApp, type FromServices, longestMessage, socketPath, tokenRefused } from '#wire/live.ts';
import { newId } from '#wire/newId.ts';
import { socketAddress } from './address.ts';
import { identity } from './identity.ts';
import { network } from './network.ts';

/** The user for whom the app sends its requests. */
export type Speaker = {
  readonly uid: string | undefined;
  /** Returns a token other than `refused`, which the services have rejected. */
  token(refused?: string): Promise<string | undefined>;
  /** Calls `changed` when another user signs in, on sign-out, and when the token is renewed. */
  listen(changed: () => void): () => void;
};

type Request = {
  id: number;
  text: string;
  /** The user who made the request. Absent for guests. */
  uid: string | undefined;
  answered(body: Json): void;
  failed(error: Error): void;
  patience?: ReturnType<typeof setTimeout>;
};

type Subscription = { id: number; text: string; told(body: Json): void; failed(error: Error): void };

/** How long a request waits for a connection, in milliseconds. */
const patience = 5_000;
/** How long the services may stay silent before the app pings them, in milliseconds. Shorter while an answer is due. */
const silence = { idle: 15_000, owing: 3_000 };
const timeForSign = 3_000;
const timeToOpen = 10_000;
const pauses = { shortest: 200, longest: 10_000 };

export class Connection {
  private readonly name = newId();
  private socket: WebSocket | undefined;
  /** Whether the user's token has been sent over the current socket. */
  private introduced = false;
  private introductions = 0;
  private token: string | undefined;
  private refused: string | undefined;
  private readonly requests = new Map<number, Request>();
  private readonly subscriptions = new Map<number, Subscription>();
  /** Requests and subscriptions that have not been sent over the current socket yet. */
  private readonly unsent = new Set<Request | Subscription>();
  private latest = 0;
  private failures = 0;
  private retry: ReturnType<typeof setTimeout> | undefined;
  private pulse: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly speaker: Speaker) {
    speaker.listen(() => void this.introduce());
    globalThis.addEventListener?.('online', () => this.hurry());
    globalThis.addEventListener?.('offline', () => this.hurry());
    globalThis.document?.addEventListener('visibilitychange', () => document.hidden || this.hurry());
  }

  async request(topic: string, body: Json): Promise<Json> {
    const id = ++this.latest;
    const text = write({ request: id, topic, body, once: newId() });
    return new Promise((answered, failed) => {
      const request: Request = { id, text, uid: this.speaker.uid, answered, failed };
      this.requests.set(id, request);
      this.wait(request);
      // The pause before the next reconnect can be longer than a request waits, so reconnect now.
      if (this.retry) this.connect();
      else this.sendWaiting();
    });
  }

  /** Continues with the current state after a reconnect. After a failure nothing more is reported. */
  subscribe(topic: string, body: Json, told: (body: Json) => void, failed: (error: Error) => void): () => void {
    const id = ++this.latest;
    const subscription: Subscription = { id, text: write({ subscribe: id, topic, body }), told, failed };
    this.subscriptions.set(id, subscription);
    this.unsent.add(subscription);
    this.sendWaiting();
    return () => {
      const wasSent = !this.unsent.delete(subscription);
      if (this.subscriptions.delete(id) && wasSent) this.socket?.send(write({ end: id }));
    };
  }

  /** For tests. The app itself stays connected as long as it is open. */
  close(): void {
    for (const request of this.requests.values()) this.fail(request, offline());
    this.subscriptions.clear();
    this.unsent.clear();
    this.lose();
  }

  private wait(request: Request): void {
    this.unsent.add(request);
    request.patience = setTimeout(() => {
      network.noteLoss();
      this.fail(request, offline());
    }, patience);
  }

  private fail(request: Request, error: Error): void {
    clearTimeout(request.patience);
    this.unsent.delete(request);
    this.requests.delete(request.id);
    request.failed(error);
  }

  private connect(): void {
    clearTimeout(this.retry);
    this.retry = undefined;
    const socket = new WebSocket(socketAddress(socketPath));
    this.socket = socket;
    this.pulse = setTimeout(() => this.lose(), timeToOpen);
    socket.onopen = () => void this.introduce();
    socket.onmessage = ({ data }) => socket === this.socket && this.hear(data);
    // A close event follows every error event.
    socket.onerror = () => {};
    socket.onclose = ({ code }) => {
      if (socket !== this.socket) return;
      this.refused = code === tokenRefused ? this.token : undefined;
      this.lose();
    };
  }

  /** Sends the user's token. All other messages wait until that is done. */
  private async introduce(): Promise<void> {
    const { socket } = this;
    if (socket?.readyState !== WebSocket.OPEN) return;
    const introduction = ++this.introductions;
    this.introduced = false;
    const token = await this.speaker.token(this.refused).catch(() => socket.close());
    if (introduction !== this.introductions || socket.readyState !== WebSocket.OPEN) return;
    this.token = token ?? undefined;
    socket.send(write({ token: token ?? null, app: this.name }));
    this.introduced = true;
    this.sendWaiting();
  }

  private sendWaiting(): void {
    if (!this.socket && !this.retry) this.connect();
    if (!this.introduced) return;
    for (const waiting of this.unsent) {
      if ('answered' in waiting) {
        clearTimeout(waiting.patience);
        if (waiting.uid !== this.speaker.uid) {
          // A request of one user must not be executed on behalf of the next.
          this.fail(waiting, new ServiceError('signed-out', 'Somebody else has signed in before this was done.'));
          continue;
        }
      }
      this.socket?.send(waiting.text);
    }
    this.unsent.clear();
    this.listenForPulse();
  }

  private hear(text: string): void {
    this.failures = 0;
    this.listenForPulse();
    if (text === '') return;
    const message = JSON.parse(text) as FromServices;
    const request = this.requests.get(message.to);
    const subscription = this.subscriptions.get(message.to);
    if ('code' in message) {
      const error = new ServiceError(message.code, message.message);
      if (request) this.fail(request, error);
      this.subscriptions.delete(message.to);
      subscription?.failed(error);
    } else {
      this.requests.delete(message.to);
      request?.answered(message.body);
      subscription?.told(message.body);
    }
  }

  /** A connection can break without a close event, so ping the services after a period of silence. */
  private listenForPulse(): void {
    clearTimeout(this.pulse);
    this.pulse = setTimeout(() => this.askForSign(), this.requests.size ? silence.owing : silence.idle);
  }

  private askForSign(): void {
    clearTimeout(this.pulse);
    this.socket?.send('');
    this.pulse = setTimeout(() => this.lose(), timeForSign);
  }

  private lose(): void {
    const { socket } = this;
    this.socket = undefined;
    this.introduced = false;
    this.introductions++;
    clearTimeout(this.pulse);
    clearTimeout(this.retry);
    this.retry = undefined;
    socket?.close();
    for (const request of this.requests.values()) if (!this.unsent.has(request)) this.wait(request);
    for (const subscription of this.subscriptions.values()) this.unsent.add(subscription);
    if (!this.unsent.size) return;
    const pause = Math.min(pauses.shortest * 2 ** this.failures++, pauses.longest);
    this.retry = setTimeout(() => this.connect(), pause * (0.5 + Math.random() / 2));
  }

  /** Called when the network or the page comes or goes. Checks the connection, or reconnects immediately. */
  private hurry(): void {
    this.failures = 0;
    if (this.introduced) this.askForSign();
    else if (this.unsent.size) {
      this.lose();
      this.connect();
    }
  }
}

export const connection = new Connection(identity);

function offline(): ServiceError {
  return new ServiceError('offline', 'There is no connection to the services.');
}

function write(message: FromApp): string {
  const text = JSON.stringify(message);
  if (text.length > longestMessage) throw new ServiceError('too-large', 'This is too much to send at once.');
  return text;
}
