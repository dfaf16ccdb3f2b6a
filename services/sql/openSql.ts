import type { Settings } from '../settings.ts';
import { openEmbedded } from './embedded.ts';
import { openServer } from './server.ts';
import type { Sql } from './sql.ts';

export function openSql(settings: Pick<Settings, 'dataDir' | 'databaseUrl'>): Promise<Sql> {
  return settings.databaseUrl ? openServer(settings.databaseUrl) : openEmbedded(settings.dataDir);
}
