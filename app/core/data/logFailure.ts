import { failedAs, type Path, ServiceError } from '#wire/documents.ts';
import { UnreadableValue } from '../models/Field.ts';

/** By the path alone: what a document holds is nobody's business. */
export function logFailure(path: Path, error: unknown): void {
  console.warn(path, error instanceof UnreadableValue || error instanceof ServiceError ? error.message : 'failed');
}

/** For writes that nobody misses when they fail: presence, marks of what was seen, counters. */
export function inPassing(path: Path, write: Promise<void>): Promise<void> {
  return write.catch((error) => logFailure(path, error));
}

/** For callers who only ask whether it worked. They hear of a text that is too long, since people can shorten it. */
export async function succeeds(path: Path, work: () => Promise<unknown>): Promise<boolean> {
  try {
    await work();
    return true;
  } catch (error) {
    logFailure(path, error);
    if (failedAs(error, 'too-long')) throw error;
    return false;
  }
}

/** For a list whose documents are read one by one: one that cannot be read is left out; it never takes the list down. */
export async function unlessUnreadable<T>(path: Path, reading: Promise<T>): Promise<T | undefined> {
  try {
    return await reading;
  } catch (error) {
    if (!(error instanceof UnreadableValue)) throw error;
    logFailure(path, error);
    return undefined;
  }
}
