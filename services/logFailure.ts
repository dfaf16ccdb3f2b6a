/**
 * Logs only the message and the stack trace. Other properties of a database error can contain the values of the failed
 * write, such as personal data.
 */
export function logFailure(what: string, error: unknown): void {
  console.error(what, error instanceof Error ? error.stack : typeof error);
}
