// Creating an empty database takes the engine several seconds. The first one is therefore cached next to the npm
// packages, and all later ones start as copies of it.

import { randomUUID } from 'node:crypto';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import type { PGlite } from '@electric-sql/pglite';

const packagesFolder = new URL('../../node_modules/', import.meta.url);
const cacheFolder = new URL('.cache/vorlen/', packagesFolder);

/** The file name contains the engine's version, because another version may use a different file format. */
async function cacheFile(): Promise<URL> {
  const { version } = JSON.parse(await readFile(new URL('@electric-sql/pglite/package.json', packagesFolder), 'utf8'));
  return new URL(`empty-database-${version}.tar`, cacheFolder);
}

/** Returns undefined if no empty database is cached yet. */
export async function readCachedDatabase(): Promise<Blob | undefined> {
  try {
    return new Blob([await readFile(await cacheFile())]);
  } catch {
    return undefined;
  }
}

/**
 * Caches a database that is still empty. If "node_modules" is not writable, nothing is cached and every new database is
 * created from scratch.
 */
export async function cacheEmptyDatabase(database: PGlite): Promise<void> {
  try {
    const file = await cacheFile();
    await database.exec('CHECKPOINT');
    const content = await database.dumpDataDir('none');
    await mkdir(cacheFolder, { recursive: true });
    // Write to a temporary file first, so that other processes that start now never see an incomplete file.
    const temporaryFile = new URL(randomUUID(), cacheFolder);
    await writeFile(temporaryFile, Buffer.from(await content.arrayBuffer()));
    await rename(temporaryFile, file);
  } catch (error) {
    console.warn(
      'An empty database could not be cached, so creating the next one takes longer:',
      error instanceof Error ? error.message : error,
    );
  }
}
