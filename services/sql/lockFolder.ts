// Locks the data folder, since two processes using the same database folder would silently lose each other's writes.
// The operating system releases the lock even if the process is killed.

import { spawnSync } from 'node:child_process';
import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { closeSync, openSync, realpathSync, rmSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { StartError } from '../StartError.ts';

/** Locks the data folder and returns a function that releases it. */
export async function lockFolder(folder: string): Promise<() => void> {
  // The lock file cannot be inside the database folder, because that folder does not exist yet at the first start.
  const lockFile = openSync(join(folder, 'database.lock'), 'a');
  const socketPath = socketPathFor(folder);
  if (isLockedByOther(lockFile) || (await isListening(socketPath))) {
    closeSync(lockFile);
    throw new StartError(
      `The data folder ${folder} is already in use by another instance. Stop that instance, or set DATA_DIR to another folder.`,
    );
  }
  rmSync(socketPath, { force: true });
  const server = createServer((client) => client.destroy()).listen(socketPath);
  await once(server, 'listening');
  server.unref();
  return () => {
    server.close();
    closeSync(lockFile);
  };
}

/**
 * Tries to lock the file, and returns whether another process already holds the lock, even in another container. The
 * lock belongs to the open file, so it remains when the `flock` command has ended.
 */
function isLockedByOther(file: number): boolean {
  return spawnSync('flock', ['-n', '3'], { stdio: ['ignore', 'ignore', 'ignore', file] }).status === 1;
}

/**
 * Path of a socket that is open while the folder is in use. Older versions of the services, and systems without the
 * `flock` command, check only this socket.
 */
function socketPathFor(folder: string): string {
  const database = join(realpathSync(folder), 'database');
  const name = `vorlen-${createHash('sha256').update(database).digest('hex').slice(0, 16)}`;
  return process.platform === 'win32' ? `\\\\.\\pipe\\${name}` : join(tmpdir(), name);
}

async function isListening(path: string): Promise<boolean> {
  const client = connect(path);
  try {
    await once(client, 'connect');
    return true;
  } catch {
    return false;
  } finally {
    client.destroy();
  }
}
