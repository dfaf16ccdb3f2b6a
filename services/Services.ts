// The local hosted services, as each of them sees the others. Code in here acts past the database's rules.

import type { Hono } from 'hono';
import type { WebSocket } from 'ws';
import type { FoundDocument, Path, Query, Write } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import type { PushMessage } from '#wire/push.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Settings } from './settings.ts';
import type { Querying, Sql } from './sql/sql.ts';
import type { Turns } from './Turns.ts';

export interface Services {
  readonly settings: Settings;
  readonly sql: Sql;
  /**
   * Queries and searches of people take turns here, each in the lane of its caller, so that nobody keeps all others waiting.
   * For documents that are read by their path, and for writes, each caller has a few turns of their own. What the services ask
   * themselves takes none: a turn may be waiting for it.
   */
  readonly gate: Turns;
  readonly documents: Documents;
  readonly identity: Identity;
  readonly live: Live;
  readonly files: Files;
  readonly config: RemoteConfig;
  readonly switches: Switches;
  readonly push: Push;
  /** Nothing of what is written now is news: nobody is pushed to, and no provider is asked. */
  isSeeding?: boolean;
  /** Where the app and the services answer, without a slash at the end. */
  readonly address: string;
  /** Lets people into the console, and wherever else only they may go. */
  readonly consoleKey: string;
  /** Opens the console from any machine, since it holds the key. */
  readonly consoleAddress: string;
  /** For the HTTP routes of a service: everything under "/services/". A ServiceError thrown there reaches the app. */
  readonly http: Hono;
  /** For the WebSocket of a service: everyone who connects to the path, which is under "/services/" too. */
  onSocket(path: string, connected: OnConnected): void;
  /** Takes away what nobody needs any more: now, and by the hour. */
  tidy(work: () => Promise<unknown>): Promise<unknown>;
  /** Runs when the services end, the latest first. The database is still open then. */
  atEnd(end: () => unknown): void;
}

/** A guest speaks through the socket from there, until somebody signs in. */
export type OnConnected = (socket: WebSocket, guest: string) => void;

/** One of others that the console can switch off, to see how the app bears it. */
export type OutsideService = 'national-sign-on' | 'sms' | 'providers';

/**
 * Starts one service: makes its tables, adds its routes and answers what it gives to the others, such as
 * `{ identity }`. While it starts it can use the services before it in the list of `start.ts`, later all of them.
 */
// biome-ignore lint/suspicious/noConfusingVoidType: a service that gives nothing to the others answers nothing
export type StartService = (services: Services) => Promise<Partial<Services> | void>;

/** The document database, past its rules. */
export interface Documents {
  read(path: Path): Promise<StoredMap | undefined>;
  query(query: Query): Promise<FoundDocument[]>;
  count(query: Query): Promise<number>;
  /** Of the numbers that a JSON path finds in the documents, without loading them. */
  sum(query: Query, path: string, variables: StoredMap): Promise<number>;
  /** Deletes all that it finds, however much. Nobody hears of it and nothing follows: for what only the services keep. */
  forget(query: Query): Promise<void>;
  /** All of them or none. */
  write(...writes: Write[]): Promise<void>;
  /** Adds a document with a generated id, which it answers. */
  add(collection: Path, data: StoredMap): Promise<string>;
  newId(): string;
  /**
   * Reads, decides and writes with nothing in between; the work runs again when somebody else was faster. Its queries
   * find what was stored before, not what it writes itself.
   */
  transaction<T>(work: (documents: Transaction) => Promise<T>): Promise<T>;
  /** Tells the present state and every later one. */
  watch(path: Path, changed: (document: StoredMap | undefined) => void): () => void;
  /** From now on, and for what a crash cut off: add triggers when all services that they use have started. */
  addTrigger(trigger: Trigger): void;
  addIndex(index: SearchIndex): void;
  /** What happens by itself after a write is done when this resolves. */
  settled(): Promise<void>;
}

/** The documents while one decides. */
export type Transaction = Pick<Documents, 'read' | 'query' | 'write'>;

/** What happens by itself after a write. It may run twice after a crash, and must bear that. */
export type Trigger = {
  name: string;
  /** "orders/{order}/suggested_providers/{provider}" */
  path: string;
  run(services: Services, change: Change): Promise<void>;
};

export type Change = {
  path: Path;
  /** The pieces that the pattern names. */
  at: Record<string, string>;
  before: StoredMap | undefined;
  after: StoredMap | undefined;
};

/** Written in the transaction of the document itself, so it is never behind. */
export type SearchIndex = {
  /** "campaigns/{campaign}" */
  path: string;
  /** All that are written at once. A document is absent once it is deleted. */
  write(sql: Querying, written: { id: string; document: StoredMap | undefined }[]): Promise<void>;
};

/** Whoever asks: a signed-in person, or a guest. */
export type Caller = { uid: string | undefined };

export type LiveCaller = Caller & {
  /** Where the caller waits for a turn: the person's own lane, or that of the guests from one place. */
  lane: string;
  /** Whoever has left while they waited needs no answer. */
  hasLeft?(): boolean;
  /** The app asks over another connection now, and asks there again for what it still wants. */
  isReplaced?(): boolean;
};

export interface Identity {
  /** Signs the person in once, within five minutes. */
  createCustomToken(uid: string): Promise<string>;
  /** Throws 'signed-out' for a forged or expired token; a missing one is a guest. */
  callerOf(token: string | undefined): Promise<Caller>;
}

/** The one socket between an open app and the services. */
export interface Live {
  topic(name: string, handlers: LiveTopic): void;
}

export type LiveTopic = {
  /** `once` names the request: asked again after a lost connection, it is answered again but not done again. */
  request?(caller: LiveCaller, body: Json, once: string): Promise<Json>;
  /** Done once it has told the first of what it knows already. Starts anew when somebody else speaks through the same socket. */
  subscribe?(caller: LiveCaller, body: Json, to: Subscriber): Promise<void>;
  /**
   * Whether this has to be looked up, as everything on a topic that does not say. Of each app a few of these are answered at
   * once, and nobody gets as many subscriptions that are looked up again and again.
   */
  looksUp?(body: Json): boolean;
};

type Subscriber = {
  send(message: Json): void;
  /** The last thing that it hears. */
  fail(error: unknown): void;
  /** Runs when nobody listens any more, which may be before the first is told. */
  atEnd(stop: () => void): void;
};

export interface Files {
  /** Answers the address from which it can be read. */
  put(path: string, content: Uint8Array, type?: string): Promise<string>;
  exists(path: string): Promise<boolean>;
  /** The newest first. */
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
  isOn(service: OutsideService): Promise<boolean>;
  turn(service: OutsideService, isOn: boolean): Promise<void>;
}

export interface Push {
  /** To the devices whose tokens stand in the person's document. */
  send(uid: string, message: PushMessage): Promise<void>;
}
