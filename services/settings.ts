// The settings that a deployment can change with environment variables. All of them are optional.

import { resolve } from 'node:path';
import { StartError } from './StartError.ts';

export type Settings = {
  port: number;
  host: string;
  /** Folder for documents, files and secrets. Undefined in tests, which keep everything in memory. */
  dataDir: string | undefined;
  /** URL of a PostgreSQL server to use instead of the database in the data folder. */
  databaseUrl: string | undefined;
  /** URL at which phones reach this machine, if it differs from the address that the server listens on. */
  publicAddress: string | undefined;
  /** Prefixes of short links to the two apps. By default, these are "/l" and "/p" on this server. */
  linkPrefixes: { user: string | undefined; provider: string | undefined };
  /**
   * URL of a MapLibre style with streets, to replace the project's own map. In the URL, "{look}" stands for "plain" or
   * "satellite", and "{language}" for "ar" or "en".
   */
  mapStyleUrl: string | undefined;
  /** Whether to fill an empty data folder with sample users and advertisements. */
  seeds: boolean;
};

export function readSettings(environment: Record<string, string | undefined> = process.env): Settings {
  const port = Number(environment.PORT || 8080);
  if (!Number.isInteger(port) || port < 0 || port > 65535)
    throw new StartError('PORT must be a number from 0 to 65535.');
  const seeds = environment.SEEDS || 'on';
  if (!['on', 'off'].includes(seeds)) throw new StartError('SEEDS must be "on" or "off".');
  const urlFrom = (name: string) => parseUrl(name, environment[name]);
  return {
    port,
    host: environment.HOST || '127.0.0.1',
    dataDir: resolve(environment.DATA_DIR || 'data'),
    databaseUrl: environment.DATABASE_URL || undefined,
    publicAddress: urlFrom('PUBLIC_ADDRESS'),
    linkPrefixes: { user: urlFrom('LINK_PREFIX'), provider: urlFrom('PARTNER_LINK_PREFIX') },
    mapStyleUrl: environment.MAP_STYLE_URL || undefined,
    seeds: seeds === 'on',
  };
}

/** Returns the URL without a trailing slash. */
function parseUrl(name: string, setting = ''): string | undefined {
  const url = setting.replace(/\/+$/, '');
  if (url && !/^https?:\/\/[^/]/.test(url)) throw new StartError(`${name} must begin with "https://" or "http://".`);
  return url || undefined;
}
