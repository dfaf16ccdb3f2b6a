// The local hosted services, as each of them sees the others. Code in here acts past the database's rules.

import type { Hono } from 'hono';
import type { WebSocket } from 'ws';
import type { FoundDocument, Path, Query, Write } from '#wire/documents.ts';
import type { Json } from '#wire/encoding.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Settings } from './settings.ts';
import type { Sql } from './sql.ts';

export interface Services {
  readonly settings: Settings;
  readonly sql: Sql;
  readonly documents: Documents;
  readonly identity: Identity;
  readonly live: Live;
  readonly files: Files;
  readonly config: RemoteConfig;
  readonly push: Push;
  /** Where the app and the services answer, without a slash at the end. */
  readonly address: string;
  /** For the HTTP routes of a service: everything under "/services/". A ServiceError thrown there reaches the app. */
  readonly http: Hono;
  /** For the WebSocket of a service: everyone who connects to the path, which is under "/services/" too. */
  onSocket(path: string, connected: (socket: WebSocket) => void): void;
  /** Runs when the services end, the latest first. The database is still open then. */
  atEnd(end: () => unknown): void;
}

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
  /** All of them or none. */
  write(...writes: Write[]): Promise<void>;
  /** Adds a document with a generated id, which it answers. */
  add(collection: Path, data: StoredMap): Promise<string>;
  newId(): string;
  /** Reads, decides and writes with nothing in between; runs again when somebody else was faster. */
  transaction<T>(work: (documents: Pick<Documents, 'read' | 'query' | 'write'>) => Promise<T>): Promise<T>;
  watch(path: Path, changed: (document: StoredMap | undefined) => void): () => void;
  /** What happens by itself after a write is done when this resolves. */
  settled(): Promise<void>;
}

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

/** Whoever asks: a signed-in person, or a guest. */
export type Caller = { uid: string | undefined };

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
  request?(caller: Caller, body: Json, once: string): Promise<Json>;
  /** Answers how to end it. */
  subscribe?(caller: Caller, body: Json, send: (message: Json) => void): Promise<() => void>;
};

export interface Files {
  /** Answers the address from which it can be read. */
  put(path: string, content: Uint8Array, type?: string): Promise<string>;
  exists(path: string): Promise<boolean>;
}

export interface RemoteConfig {
  get(key: string): Promise<string | undefined>;
  all(): Promise<Record<string, string>>;
  set(key: string, value: string): Promise<void>;
}

export type PushMessage = { notification: { title: string; body: string }; data: Record<string, string> };

export interface Push {
  send(uid: string, message: PushMessage): Promise<void>;
}

/** A function that the app calls by its name. */
export type Callable = {
  name: string;
  region: string;
  /** Guests get a clear error when this is true. */
  signedIn: boolean;
  /** The arguments that must be there, and their kinds. */
  takes: Record<string, 'text' | 'number' | 'truth' | 'any'>;
  run(services: Services, call: { caller: Caller; uid: string; given: Record<string, Json> }): Promise<Json>;
};
