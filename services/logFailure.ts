/** An error of the database carries the values that were written, so only its message and place are logged. */
export function logFailure(what: string, error: unknown): void {
  console.error(what, error instanceof Error ? error.stack : typeof error);
}
