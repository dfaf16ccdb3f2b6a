// Stores files on this machine. Their contents are in a folder, under random names, and their metadata is in the
// database.

import { randomBytes, randomUUID } from 'node:crypto';
import { createWriteStream } from 'node:fs';
import { access, constants, mkdir, mkdtemp, open, readdir, rename, rm, stat, statfs } from 'node:fs/promises';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import type { Readable } from 'node:stream';
import { pipeline } from 'node:stream/promises';
import { ServiceError } from '#wire/documents.ts';
import { maxFileBytes } from '#wire/files.ts';
import { restrictPermissions } from '../restrictPermissions.ts';
import type { Services } from '../Services.ts';
import { detectType, signatureLength } from './types.ts';

export type StoredFile = {
  path: string;
  type: string;
  /** In bytes. */
  size: number;
  token: string;
  /** Random name under which the content is stored on the disk. */
  content: string;
  stored: Date;
};

export async function openFileStore({ settings, sql, runHourly, onShutdown }: Services) {
  const contentFolder = settings.dataDir
    ? join(settings.dataDir, 'files')
    : await mkdtemp(join(tmpdir(), 'vorlen-files-'));
  if (settings.dataDir) {
    await mkdir(contentFolder, { recursive: true });
    await access(contentFolder, constants.W_OK);
    // Uploads include identity documents, so other users of this machine must not read them. Exception: with a database
    // server, several instances can share the folder, and each of them may run as a different user.
    await restrictPermissions(contentFolder, { isShared: settings.databaseUrl !== undefined });
    runHourly('Deleting incomplete uploads', () => deleteIncompleteUploads(contentFolder));
  } else onShutdown(() => rm(contentFolder, { recursive: true, force: true }));

  await sql.run(`CREATE TABLE IF NOT EXISTS files (
    path text COLLATE "C" PRIMARY KEY,
    type text NOT NULL,
    size integer NOT NULL,
    token text NOT NULL,
    content text NOT NULL,
    stored timestamptz NOT NULL DEFAULT now()
  )`);

  return {
    contentOf: (file: StoredFile) => join(contentFolder, file.content),

    async find(path: string): Promise<StoredFile | undefined> {
      return (await sql.query<StoredFile>('SELECT * FROM files WHERE path = $1', [path]))[0];
    },

    /** Lists the files in a folder, newest first. */
    list({ folder, skip, limit }: { folder: string; skip: number; limit: number }): Promise<StoredFile[]> {
      return sql.query(
        'SELECT * FROM files WHERE starts_with(path, $1) ORDER BY stored DESC, path LIMIT $2 OFFSET $3',
        [folder, limit, skip],
      );
    },

    async freeBytes(): Promise<number> {
      const { bavail, bsize } = await statfs(contentFolder);
      return bavail * bsize;
    },

    /** Number of bytes that were stored in these folders in the past 24 hours. */
    async bytesStoredToday(folders: string[]): Promise<number> {
      const [sum] = await sql.query<{ size: number }>(
        `SELECT coalesce(sum(size), 0)::float8 AS size FROM unnest($1::text[]) AS folder
         JOIN files ON path > (folder || '/') COLLATE "C" AND path < (folder || '0') COLLATE "C"
         WHERE stored > now() - interval '1 day'`,
        [folders],
      );
      return sum?.size ?? 0;
    },

    async remove(path: string): Promise<void> {
      const [removed] = await sql.query<StoredFile>('DELETE FROM files WHERE path = $1 RETURNING *', [path]);
      if (removed) await rm(join(contentFolder, removed.content), { force: true });
    },

    /**
     * Stores a file, completely or not at all. If the path already has a file, that one is replaced, and its address
     * stays valid.
     */
    async write(path: string, content: Readable, type?: string) {
      checkPath(path);
      const name = randomUUID();
      const partialFile = join(contentFolder, `${name}.part`);
      try {
        const { size, head } = await saveUpload(content, partialFile);
        await rename(partialFile, join(contentFolder, name));
        const [stored] = await sql.query<StoredFile & { former: string | null }>(
          `WITH former AS (SELECT content FROM files WHERE path = $1)
           INSERT INTO files (path, type, size, token, content) VALUES ($1, $2, $3, $4, $5)
           ON CONFLICT (path) DO UPDATE SET type = excluded.type, size = excluded.size, content = excluded.content,
             stored = now()
           RETURNING *, (SELECT content FROM former) AS former`,
          [path, type ?? detectType(head), size, randomBytes(16).toString('hex'), name],
        );
        if (!stored) throw new Error(`${path} was not stored.`);
        if (stored.former) await rm(join(contentFolder, stored.former), { force: true });
        return stored;
      } catch (error) {
        for (const left of [partialFile, join(contentFolder, name)]) await rm(left, { force: true });
        const isAborted = (error as NodeJS.ErrnoException).code === 'ECONNRESET';
        throw isAborted ? new ServiceError('failed', 'The upload was interrupted.') : error;
      }
    },
  };
}

async function saveUpload(content: Readable, file: string) {
  let size = 0;
  await pipeline(
    content,
    async function* (pieces: AsyncIterable<Uint8Array>) {
      for await (const piece of pieces) {
        size += piece.length;
        if (size > maxFileBytes) throw tooLarge();
        yield piece;
      }
    },
    createWriteStream(file),
  );
  const written = await open(file);
  try {
    const { buffer, bytesRead } = await written.read(Buffer.alloc(signatureLength), 0, signatureLength, 0);
    return { size, head: buffer.subarray(0, bytesRead) };
  } finally {
    await written.close();
  }
}

/**
 * Deletes uploads that were interrupted when the services stopped. Files from the last hour are kept, because another
 * instance may still be receiving them.
 */
async function deleteIncompleteUploads(folder: string): Promise<void> {
  const anHourAgo = Date.now() - 3_600_000;
  for (const name of await readdir(folder)) {
    if (!name.endsWith('.part')) continue;
    if ((await stat(join(folder, name))).mtimeMs < anHourAgo) await rm(join(folder, name), { force: true });
  }
}

export function checkPath(path: string): void {
  const broken = path.split('/').some((piece) => piece === '' || piece === '.' || piece === '..');
  if (broken || path.length > 1000 || /\p{Cc}/u.test(path))
    throw new ServiceError('invalid', 'This is not a valid path for a file.');
}

export function tooLarge(): ServiceError {
  return new ServiceError('too-large', `Files can be up to ${maxFileBytes / 1024 / 1024} MB.`);
}
