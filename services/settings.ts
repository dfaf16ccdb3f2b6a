// What a deployment may set in its environment. Every setting works without.

import { resolve } from 'node:path';

export type Settings = {
  port: number;
  host: string;
  /** Where documents, files and secrets are kept. Absent: in memory, for tests. */
  dataDir: string | undefined;
  /** A PostgreSQL server in place of the database in the data folder. */
  databaseUrl: string | undefined;
  /** The address under which phones reach this machine, when it is not the one that the server listens on. */
  publicAddress: string | undefined;
};

export function readSettings(environment: Record<string, string | undefined> = process.env): Settings {
  const port = Number(environment.PORT || 8080);
  if (!Number.isInteger(port) || port < 0 || port > 65535) throw new Error('PORT must be a number from 0 to 65535.');
  return {
    port,
    host: environment.HOST || '127.0.0.1',
    dataDir: resolve(environment.DATA_DIR || 'data'),
    databaseUrl: environment.DATABASE_URL || undefined,
    publicAddress: environment.PUBLIC_ADDRESS?.replace(/\/+$/, '') || undefined,
  };
}
