// The single WebSocket connection between this app and the services. It reconnects automatically. Requests without an
// answer are sent again with the same id, so that the services never execute them twice.

import { ServiceError } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import {
  type ClientMessage,
  invalidTokenCloseCode,
  maxMessageLength,
  type ServerMessage,
  socketPath,
} from '#wire/live.ts';
import { newId } from '#wire/newId.ts';
import { socketAddress } from './address.ts';
import { identity } from './identity.ts';
import { network } from './network.ts';

/** Provides the signed-in user and the token that proves who they are. */
export type TokenProvider = {
  readonly uid: string | undefined;
  /** Returns a token other than `refusedToken`, which the services have rejected. */
  token(refusedToken?: string): Promise<string | undefined>;
  /** Calls `onChange` when another user signs in, on sign-out, and when the token is renewed. */
  listen(onChange: () => void): () => void;
};

type PendingRequest = {
  id: number;
  text: string;
  /** The user who made the request. Absent for guests. */
  uid: string | undefined;
  resolve(body: Json): void;
  reject(error: Error): void;
  timer?: ReturnType<typeof setTimeout>;
};

type Subscription = { id: number; text: string; onMessage(body: Json): void; onError(error: Error): void };

/** How long a request waits for a connection, in milliseconds. */
const requestTimeoutMs = 5_000;
/** The app pings the services if they have sent nothing for this time, in milliseconds. */
const pingAfterMs = { idle: 15_000, awaitingResponse: 3_000 };
const pongTimeoutMs = 3_000;
const openTimeoutMs = 10_000;
const reconnectDelayMs = { min: 200, max: 10_000 };

export class Connection {
  private readonly appId = newId();
  private socket: WebSocket | undefined;
  /** Whether the current socket is open and the user's token has been sent. Other messages must wait for this. */
  private isReady = false;
  private authenticationAttempts = 0;
  private sentToken: string | undefined;
  private refusedToken: string | undefined;
  private readonly requests = new Map<number, PendingRequest>();
  private readonly subscriptions = new Map<number, Subscription>();
  /** Requests and subscriptions that have not been sent over the current socket yet. */
  private readonly unsentMessages = new Set<PendingRequest | Subscription>();
  private latestId = 0;
  private failures = 0;
  private reconnectTimer: ReturnType<typeof setTimeout> | undefined;
  private heartbeatTimer: ReturnType<typeof setTimeout> | undefined;

  constructor(private readonly tokenProvider: TokenProvider) {
    tokenProvider.listen(() => void this.authenticate());
    globalThis.addEventListener?.('online', () => this.checkConnection());
    globalThis.addEventListener?.('offline', () => this.checkConnection());
    globalThis.document?.addEventListener('visibilitychange', () => document.hidden || this.checkConnection());
  }

  async request(topic: string, body: Json): Promise<Json> {
    const id = ++this.latestId;
    const text = serialize({ request: id, topic, body, once: newId() });
    return new Promise((resolve, reject) => {
      const request: PendingRequest = { id, text, uid: this.tokenProvider.uid, resolve, reject };
      this.requests.set(id, request);
      this.queueRequest(request);
      // Reconnect now, because the request could time out before the next planned attempt.
      if (this.reconnectTimer) this.connect();
      else this.sendUnsentMessages();
    });
  }

  /** Subscribes to a topic. After a reconnect, `onMessage` gets the current state. An error ends the subscription. */
  subscribe(topic: string, body: Json, onMessage: (body: Json) => void, onError: (error: Error) => void): () => void {
    const id = ++this.latestId;
    const subscription: Subscription = { id, text: serialize({ subscribe: id, topic, body }), onMessage, onError };
    this.subscriptions.set(id, subscription);
    this.unsentMessages.add(subscription);
    this.sendUnsentMessages();
    return () => {
      const wasSent = !this.unsentMessages.delete(subscription);
      if (this.subscriptions.delete(id) && wasSent) this.socket?.send(serialize({ end: id }));
    };
  }

  /** Closes the connection. Only for tests: the app stays connected as long as it is open. */
  close(): void {
    for (const request of this.requests.values()) this.failRequest(request, offlineError());
    this.subscriptions.clear();
    this.unsentMessages.clear();
    this.resetConnection();
  }

  private queueRequest(request: PendingRequest): void {
    this.unsentMessages.add(request);
    request.timer = setTimeout(() => {
      network.reportUnreachable();
      this.failRequest(request, offlineError());
    }, requestTimeoutMs);
  }

  private failRequest(request: PendingRequest, error: Error): void {
    clearTimeout(request.timer);
    this.unsentMessages.delete(request);
    this.requests.delete(request.id);
    request.reject(error);
  }

  private connect(): void {
    clearTimeout(this.reconnectTimer);
    this.reconnectTimer = undefined;
    const socket = new WebSocket(socketAddress(socketPath));
    this.socket = socket;
    this.heartbeatTimer = setTimeout(() => this.resetConnection(), openTimeoutMs);
    socket.onopen = () => void this.authenticate();
    socket.onmessage = ({ data }) => socket === this.socket && this.handleMessage(data);
    // Without this handler, connection errors would be thrown in tests on Node.js.
    socket.onerror = () => {};
    socket.onclose = ({ code }) => {
      if (socket !== this.socket) return;
      this.refusedToken = code === invalidTokenCloseCode ? this.sentToken : undefined;
      this.resetConnection();
    };
  }

  /** Sends the user's token and then all waiting messages. */
  private async authenticate(): Promise<void> {
    const { socket } = this;
    if (socket?.readyState !== WebSocket.OPEN) return;
    const attempt = ++this.authenticationAttempts;
    this.isReady = false;
    const token = await this.tokenProvider.token(this.refusedToken).catch(() => socket.close());
    if (attempt !== this.authenticationAttempts || socket.readyState !== WebSocket.OPEN) return;
    this.sentToken = token ?? undefined;
    socket.send(serialize({ token: token ?? null, app: this.appId }));
    this.isReady = true;
    this.sendUnsentMessages();
  }

  private sendUnsentMessages(): void {
    if (!this.socket && !this.reconnectTimer) this.connect();
    if (!this.isReady) return;
    for (const message of this.unsentMessages) {
      const isRequest = 'resolve' in message;
      if (isRequest) clearTimeout(message.timer);
      // Requests of the previous user must not be executed for the new one.
      if (isRequest && message.uid !== this.tokenProvider.uid)
        this.failRequest(
          message,
          new ServiceError('signed-out', 'Another user has signed in before this request was sent.'),
        );
      else this.socket?.send(message.text);
    }
    this.unsentMessages.clear();
    this.restartHeartbeat();
  }

  private handleMessage(text: string): void {
    this.failures = 0;
    this.restartHeartbeat();
    if (text === '') return;
    const message = JSON.parse(text) as ServerMessage;
    const request = this.requests.get(message.to);
    const subscription = this.subscriptions.get(message.to);
    if ('code' in message) {
      const error = ServiceError.fromJSON(message);
      if (request) this.failRequest(request, error);
      this.subscriptions.delete(message.to);
      subscription?.onError(error);
    } else {
      this.requests.delete(message.to);
      request?.resolve(message.body);
      subscription?.onMessage(message.body);
    }
  }

  /** A connection can break without a close event, so ping the services after a period of silence. */
  private restartHeartbeat(): void {
    clearTimeout(this.heartbeatTimer);
    this.heartbeatTimer = setTimeout(
      () => this.ping(),
      this.requests.size ? pingAfterMs.awaitingResponse : pingAfterMs.idle,
    );
  }

  private ping(): void {
    clearTimeout(this.heartbeatTimer);
    this.socket?.send('');
    this.heartbeatTimer = setTimeout(() => this.resetConnection(), pongTimeoutMs);
  }

  private resetConnection(): void {
    const { socket } = this;
    this.socket = undefined;
    this.isReady = false;
    this.authenticationAttempts++;
    clearTimeout(this.heartbeatTimer);
    clearTimeout(this.reconnectTimer);
    this.reconnectTimer = undefined;
    socket?.close();
    for (const request of this.requests.values()) if (!this.unsentMessages.has(request)) this.queueRequest(request);
    for (const subscription of this.subscriptions.values()) this.unsentMessages.add(subscription);
    if (!this.unsentMessages.size) return;
    const delay = Math.min(reconnectDelayMs.min * 2 ** this.failures++, reconnectDelayMs.max);
    this.reconnectTimer = setTimeout(() => this.connect(), delay * (0.5 + Math.random() / 2));
  }

  /** Checks the connection or reconnects. Called when the phone goes online or offline, and when the page is shown. */
  private checkConnection(): void {
    this.failures = 0;
    if (this.isReady) this.ping();
    else if (this.unsentMessages.size) {
      this.resetConnection();
      this.connect();
    }
  }
}

export const connection = new Connection(identity);

function offlineError(): ServiceError {
  return new ServiceError('offline', 'There is no connection to the services.');
}

function serialize(message: ClientMessage): string {
  const text = JSON.stringify(message);
  if (text.length > maxMessageLength) throw new ServiceError('too-large', 'This request is too large.');
  return text;
}
