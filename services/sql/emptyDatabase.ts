// Creating an empty database takes the engine several seconds. The first one is therefore cached next to the npm
// packages, and all later ones start as copies of it.

import { randomUUID } from 'node:crypto';
import { mkdir, readFile, rename, writeFile } from 'node:fs/promises';
import type { PGlite } from '@electric-sql/pglite';

const packages = new URL('../../node_modules/', import.meta.url);
const folder = new URL('.cache/vorlen/', packages);

/** The file name contains the engine's version, because another version may use a different file format. */
async function ownFile(): Promise<URL> {
  const { version } = JSON.parse(await readFile(new URL('@electric-sql/pglite/package.json', packages), 'utf8'));
  return new URL(`empty-database-${version}.tar`, folder);
}

/** Returns undefined if no empty database is cached yet. */
export async function keptEmptyDatabase(): Promise<Blob | undefined> {
  try {
    return new Blob([await readFile(await ownFile())]);
  } catch {
    return undefined;
  }
}

/**
 * Caches a database that is still empty. If the packages folder is not writable, nothing is cached and every new
 * database is created from scratch.
 */
export async function keepEmptyDatabase(database: PGlite): Promise<void> {
  try {
    const file = await ownFile();
    await database.exec('CHECKPOINT');
    const content = await database.dumpDataDir('none');
    await mkdir(folder, { recursive: true });
    // Write to a temporary file first, so that other processes that start now never see an incomplete file.
    const written = new URL(randomUUID(), folder);
    await writeFile(written, Buffer.from(await content.arrayBuffer()));
    await rename(written, file);
  } catch (error) {
    console.warn(
      'An empty database could not be cached, so creating the next one takes longer:',
      error instanceof Error ? error.message : error,
    );
  }
}
