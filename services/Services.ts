// The interfaces through which the services use each other. Unlike requests from apps, these calls are not checked
// against the access rules for documents.

import type { Hono } from 'hono';
import type { WebSocket } from 'ws';
import type { FoundDocument, Path, Query, Write } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import type { PushMessage } from '#wire/push.ts';
import type { StoredMap } from '#wire/values.ts';
import type { FairQueue } from './FairQueue.ts';
import type { Settings } from './settings.ts';
import type { Queryable, Sql } from './sql/sql.ts';

export interface Services {
  readonly settings: Settings;
  readonly sql: Sql;
  /**
   * Limits how many queries and searches from apps run at the same time, with a lane (a separate queue) for each
   * caller, so that nobody can hold up all others. The services' own requests must not use this queue: a running query
   * may be waiting for their result, which would cause a deadlock.
   */
  readonly queryQueue: FairQueue;
  readonly documents: Documents;
  readonly identity: Identity;
  readonly live: Live;
  readonly files: Files;
  readonly config: RemoteConfig;
  readonly switches: Switches;
  readonly push: Push;
  /** True while sample data is being stored: no push messages are sent, and no providers are asked for offers. */
  isSeeding?: boolean;
  /** Base URL of the app and the services, without a trailing slash. */
  readonly address: string;
  /** Secret with which administrators open the console and other protected pages. */
  readonly consoleKey: string;
  /** URL that opens the console from any machine, since it contains the key. */
  readonly consoleAddress: string;
  /**
   * Router for the HTTP routes of the services, most of them under "/services/". A ServiceError thrown by a route is
   * sent to the app.
   */
  readonly http: Hono;
  /** Calls `onConnected` for each new WebSocket connection to this path, such as "/services/live". */
  onSocket(path: string, onConnected: OnConnected): void;
  /** Runs a task immediately and then every hour. Logs failures under `name`. Shutdown waits for a running task. */
  runHourly(name: string, task: () => Promise<unknown>): void;
  /** Registers a function to run on shutdown, in reverse order of registration. The database is still open then. */
  onShutdown(hook: () => unknown): void;
}

/** `guestLane` is the queue for requests over this connection while no user is signed in. */
export type OnConnected = (socket: WebSocket, guestLane: string) => void;

/** An external service that the console can switch off, to test how the app copes without it. */
export type ExternalService = 'national-sign-on' | 'sms' | 'providers';

/**
 * Starts one service: creates its tables, adds its routes and returns what it provides to the others, such as
 * `{ identity }`. During startup a service can only use those before it in the list of `start.ts`, afterwards all of
 * them.
 */
// biome-ignore lint/suspicious/noConfusingVoidType: a service that provides nothing to the others returns nothing
export type StartService = (services: Services) => Promise<Partial<Services> | void>;

/** The document database, without the access rules that apply to apps. */
export interface Documents {
  read(path: Path): Promise<StoredMap | undefined>;
  query(query: Query): Promise<FoundDocument[]>;
  count(query: Query): Promise<number>;
  /** Sums the numbers that a JSON path selects in the matching documents, without loading the documents. */
  sum(query: Query, path: string, variables: StoredMap): Promise<number>;
  /**
   * Deletes all matching documents, however many. Watchers are not notified and no triggers run, so this is only for
   * data that is internal to the services.
   */
  deleteSilently(query: Query): Promise<void>;
  /** Applies all writes or none. */
  write(...writes: Write[]): Promise<void>;
  /** Adds a document with a generated id and returns the id. */
  add(collection: Path, data: StoredMap): Promise<string>;
  newId(): string;
  /**
   * Reads and writes atomically. `work` runs again if another write has changed what it read. Queries return the state
   * before the transaction, without its own writes.
   */
  transaction<T>(work: (documents: Transaction) => Promise<T>): Promise<T>;
  /** Calls `onChange` with the current state and after every change. Returns a function that ends the subscription. */
  watch(path: Path, onChange: (document: StoredMap | undefined) => void): () => void;
  /**
   * Runs the trigger after every write from now on. Also repeats runs that a crash has interrupted. Call this only when
   * all services that the trigger uses have started.
   */
  addTrigger(trigger: Trigger): void;
  addIndex(index: SearchIndex): void;
  /** Resolves when all triggers of earlier writes are done. */
  settled(): Promise<void>;
}

/** The document database within a transaction. */
export type Transaction = Pick<Documents, 'read' | 'query' | 'write'>;

/**
 * Runs after each write to a matching document. It may run twice for one write after a crash, so it must be idempotent.
 */
export type Trigger = {
  name: string;
  /** Path pattern, such as "orders/{order}/suggested_providers/{provider}". */
  path: string;
  run(services: Services, change: Change): Promise<void>;
};

export type Change = {
  path: Path;
  /** Values of the placeholders in the path pattern. */
  params: Record<string, string>;
  before: StoredMap | undefined;
  after: StoredMap | undefined;
};

/** A search index. It is updated in the same transaction as the documents, so it is never stale. */
export type SearchIndex = {
  /** Path pattern, such as "campaigns/{campaign}". */
  path: string;
  /** Receives all documents written in one transaction. `document` is undefined if it was deleted. */
  write(sql: Queryable, changes: { id: string; document: StoredMap | undefined }[]): Promise<void>;
};

/** `uid` is undefined for guests. */
export type Caller = { uid: string | undefined };

export type LiveCaller = Caller & {
  /** The queue in which the caller's requests wait. Each user has one, and guests on the same network share one. */
  lane: string;
  /** Whether the connection was closed in the meantime, so that no answer is needed. */
  isDisconnected?(): boolean;
  /** Whether the app has replaced this connection with a new one, over which it repeats unanswered requests. */
  isReplaced?(): boolean;
};

export interface Identity {
  /** Creates a token that signs the user in once and expires after five minutes. */
  createCustomToken(uid: string): Promise<string>;
  /** Throws 'signed-out' for a forged or expired token. Without a token the caller is a guest. */
  callerOf(token: string | undefined): Promise<Caller>;
}

/** The WebSocket connection between each open app and the services. Every service answers on its own topics. */
export interface Live {
  addTopic(name: string, handlers: LiveTopic): void;
}

export type LiveTopic = {
  /**
   * After a lost connection, the app repeats unanswered requests with the same `requestId`. The topic must answer a
   * repeated request without applying its changes a second time.
   */
  request?(caller: LiveCaller, body: Json, requestId: string): Promise<Json>;
  /** Resolves when the current state has been sent. Called again when the user of the connection signs in or out. */
  subscribe?(caller: LiveCaller, body: Json, subscriber: Subscriber): Promise<void>;
  /**
   * Whether a request or subscription is expensive, such as a database query. Each connection has stricter limits for
   * these. Without this function, everything on the topic is treated as expensive.
   */
  isExpensive?(body: Json): boolean;
};

type Subscriber = {
  send(message: Json): void;
  /** Sends an error and ends the subscription. */
  fail(error: unknown): void;
  /** Registers a function to call when the subscription ends, which may be before the first message. */
  onEnd(hook: () => void): void;
};

export interface Files {
  /** Stores a file and returns its URL. */
  put(path: string, content: Uint8Array, type?: string): Promise<string>;
  exists(path: string): Promise<boolean>;
  /** Lists the files in a folder, starting with the newest. */
  list(page: { folder: string; skip: number; limit: number }): Promise<ListedFile[]>;
  remove(path: string): Promise<void>;
}

export type ListedFile = { path: string; address: string; type: string; size: number; stored: Date };

export interface RemoteConfig {
  get(key: string): Promise<string | undefined>;
  all(): Promise<Record<string, string>>;
  set(key: string, value: string): Promise<void>;
}

export interface Switches {
  isOn(service: ExternalService): Promise<boolean>;
  set(service: ExternalService, isOn: boolean): Promise<void>;
}

export interface Push {
  /** Sends the message to all devices whose tokens are stored in the user's document. */
  send(uid: string, message: PushMessage): Promise<void>;
}
