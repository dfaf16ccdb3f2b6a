// What a deployment may set in its environment. Every setting works without.

import { resolve } from 'node:path';
import { StartError } from './StartError.ts';

export type Settings = {
  port: number;
  host: string;
  /** Where documents, files and secrets are kept. Absent: in memory, for tests. */
  dataDir: string | undefined;
  /** A PostgreSQL server in place of the database in the data folder. */
  databaseUrl: string | undefined;
  /** The address under which phones reach this machine, when it is not the one that the server listens on. */
  publicAddress: string | undefined;
  /** What short links to the two apps begin with, when it is not this server's own "/l" and "/p". */
  linkPrefixes: { user: string | undefined; provider: string | undefined };
  /** A MapLibre style with streets, in place of the project's own ground; "{look}" and "{language}" may stand in it. */
  mapStyleUrl: string | undefined;
  /** Whether an empty data folder is filled with people and listings to try the app with. */
  seeds: boolean;
};

export function readSettings(environment: Record<string, string | undefined> = process.env): Settings {
  const port = Number(environment.PORT || 8080);
  if (!Number.isInteger(port) || port < 0 || port > 65535)
    throw new StartError('PORT must be a number from 0 to 65535.');
  const seeds = environment.SEEDS || 'on';
  if (!['on', 'off'].includes(seeds)) throw new StartError('SEEDS must be "on" or "off".');
  const address = (name: string) => addressIn(name, environment[name]);
  return {
    port,
    host: environment.HOST || '127.0.0.1',
    dataDir: resolve(environment.DATA_DIR || 'data'),
    databaseUrl: environment.DATABASE_URL || undefined,
    publicAddress: address('PUBLIC_ADDRESS'),
    linkPrefixes: { user: address('LINK_PREFIX'), provider: address('PARTNER_LINK_PREFIX') },
    mapStyleUrl: environment.MAP_STYLE_URL || undefined,
    seeds: seeds === 'on',
  };
}

/** Without a slash at the end. */
function addressIn(name: string, setting = ''): string | undefined {
  const address = setting.replace(/\/+$/, '');
  if (address && !/^https?:\/\/[^/]/.test(address))
    throw new StartError(`${name} must begin with "https://" or "http://".`);
  return address || undefined;
}
