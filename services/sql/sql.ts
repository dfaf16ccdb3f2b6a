// One SQL dialect on two engines: PostgreSQL inside this process, or a server when a DATABASE_URL is set.

export type Row = Record<string, unknown>;

/** The connection is lost. Nobody knows whether what was on its way has been done. */
export class DatabaseAway extends Error {}

export interface Querying {
  query<R extends Row = Row>(text: string, values?: unknown[]): Promise<R[]>;
}

export interface Sql extends Querying {
  /** A query that is asked in the same words again and again, and changes nothing. */
  read: Querying['query'];
  transaction<T>(work: (sql: Querying) => Promise<T>): Promise<T>;
  /** Several statements without values, for making tables. */
  run(script: string): Promise<void>;
  /** NOTIFY from any instance on the same database arrives here. After a lost connection some may have been missed. */
  listen(channel: string, heard: (payload: string) => void, missed?: () => void): Promise<() => Promise<void>>;
  close(): Promise<void>;
}
