// Common interface to both kinds of PostgreSQL database: embedded in this process, or on a server if DATABASE_URL is
// set.

export type Row = Record<string, unknown>;

/** The connection to the database is lost. The current statement may or may not have been executed. */
export class DatabaseUnavailableError extends Error {}

export interface Queryable {
  query<R extends Row = Row>(text: string, values?: unknown[]): Promise<R[]>;
}

export interface Sql extends Queryable {
  /** Runs a read-only query that is often repeated with the same text. The embedded database prepares it only once. */
  read: Queryable['query'];
  transaction<T>(work: (sql: Queryable) => Promise<T>): Promise<T>;
  /** Runs several statements without parameters, to create tables. */
  run(script: string): Promise<void>;
  /**
   * Receives NOTIFY messages from all instances that use the same database. `onReconnect` is called when a lost
   * connection has been restored, because messages may have been missed. Returns a function that stops listening.
   */
  listen(channel: string, onMessage: (payload: string) => void, onReconnect?: () => void): Promise<() => Promise<void>>;
  close(): Promise<void>;
}
