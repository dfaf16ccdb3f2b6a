/** Logs only the message and the stack trace. Database errors also contain the values that were being written. */
export function logFailure(what: string, error: unknown): void {
  console.error(what, error instanceof Error ? error.stack : typeof error);
}
