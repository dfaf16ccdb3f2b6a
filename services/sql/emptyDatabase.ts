// Making an empty database takes the engine several seconds. So the first one is kept beside the packages, and all that
// follow begin as copies of it.

import { randomUUID } from 'node:crypto';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import type { PGlite } from '@electric-sql/pglite';

const packages = new URL('../../node_modules/', import.meta.url);
const folder = new URL('.cache/vorlen/', packages);

/** Another version of the engine may read its files in another way. */
async function ownFile(): Promise<URL> {
  const { version } = JSON.parse(await readFile(new URL('@electric-sql/pglite/package.json', packages), 'utf8'));
  return new URL(`empty-database-${version}.tar`, folder);
}

/** Absent when none is kept yet. */
export async function keptEmptyDatabase(): Promise<Blob | undefined> {
  try {
    return new Blob([await readFile(await ownFile())]);
  } catch {
    return undefined;
  }
}

/** For a database in which there is nothing yet. Where nobody may write to the packages, each is made anew. */
export async function keepEmptyDatabase(database: PGlite): Promise<void> {
  try {
    const file = await ownFile();
    await database.exec('CHECKPOINT');
    const content = await database.dumpDataDir('none');
    await mkdir(folder, { recursive: true });
    // Others may start at the same time, and find it whole or not at all.
    const written = new URL(randomUUID(), folder);
    await writeFile(written, Buffer.from(await content.arrayBuffer()));
    await rename(written, file);
  } catch (error) {
    console.warn('No empty database is kept:', error instanceof Error ? error.message : error);
  }
}
