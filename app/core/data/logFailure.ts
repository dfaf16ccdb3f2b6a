import { withoutPersonalData } from '#platform/crashReports.ts';
import { isExplained, type Path, ServiceError } from '#wire/documents.ts';
import { UnreadableValue } from '../models/Field.ts';

/** Logs the path of a document but never its content, which is private. */
export function logFailure(path: Path, error: unknown): void {
  const isExpected = error instanceof UnreadableValue || error instanceof ServiceError;
  console.warn(path, isExpected ? error.message : describeFault(error));
}

/** Returns an error's message and stack trace. In some browsers, the stack already contains the message. */
function describeFault(error: unknown): string {
  const { stack = '' } = error instanceof Error ? error : {};
  return withoutPersonalData(stack.includes(`${error}`) ? stack : `${error}\n${stack}`);
}

/** Logs a failure instead of rejecting. For writes whose failure users need not know about, such as view counters. */
export function logIfFails(path: Path, write: Promise<void>): Promise<void> {
  return write.catch((error) => logFailure(path, error));
}

/** Returns whether `work` succeeded. Errors that the app can explain to the user are rethrown. */
export async function trySucceeds(path: Path, work: () => Promise<unknown>): Promise<boolean> {
  try {
    await work();
    return true;
  } catch (error) {
    logFailure(path, error);
    if (isExplained(error)) throw error;
    return false;
  }
}

/** Returns undefined for an unreadable document, so that callers can still show the other documents of a list. */
export async function undefinedIfUnreadable<T>(path: Path, reading: Promise<T>): Promise<T | undefined> {
  try {
    return await reading;
  } catch (error) {
    if (!(error instanceof UnreadableValue)) throw error;
    logFailure(path, error);
    return undefined;
  }
}
