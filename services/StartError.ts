/** An error that the person who starts the services can fix. The message says how. */
export class StartError extends Error {}

/** Turns errors caused by an unusable data folder into a `StartError`. Returns other errors unchanged. */
export function toStartError(error: unknown): unknown {
  const { code = '', syscall, path } = error as NodeJS.ErrnoException;
  if (path && ['EEXIST', 'ENOTDIR'].includes(code))
    return new StartError(`${path} is not a folder. Set DATA_DIR to a folder.`);
  // Node.js reports a read-only file system this way when it creates a folder there.
  const isReadOnly = code === 'ENOENT' && syscall === 'mkdir';
  if (!path || !(isReadOnly || ['EACCES', 'EPERM', 'EROFS'].includes(code))) return error;
  return new StartError(
    `No write access to ${path}. Change its owner or permissions, or set DATA_DIR to another folder.`,
  );
}
