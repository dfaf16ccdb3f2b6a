// Two processes on one database folder lose each other's writes without a word, so the first one holds it.
// It holds a local socket, which the system lets go even when the process is killed.

import { createHash } from 'node:crypto';
import { once } from 'node:events';
import { realpathSync, rmSync } from 'node:fs';
import { connect, createServer } from 'node:net';
import { tmpdir } from 'node:os';
import { join } from 'node:path';
import { StartError } from './StartError.ts';

/** Answers how to let the folder go. */
export async function holdFolder(folder: string): Promise<() => void> {
  const name = `vorlen-${createHash('sha256').update(realpathSync(folder)).digest('hex').slice(0, 16)}`;
  const path = process.platform === 'win32' ? `\\\\.\\pipe\\${name}` : join(tmpdir(), name);
  if (await answers(path))
    throw new StartError(
      `The data folder ${folder} is in use by services that run already. Set DATA_DIR to another one.`,
    );
  rmSync(path, { force: true });
  const holder = createServer((visitor) => visitor.destroy()).listen(path);
  await once(holder, 'listening');
  holder.unref();
  return () => holder.close();
}

async function answers(path: string): Promise<boolean> {
  const visitor = connect(path);
  try {
    await once(visitor, 'connect');
    return true;
  } catch {
    return false;
  } finally {
    visitor.destroy();
  }
}
