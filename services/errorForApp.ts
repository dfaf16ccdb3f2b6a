import { ServiceError } from '#wire/documents.ts';

/** Meant for the app as it is, or logged and told in general words. */
export function errorForApp(error: unknown, asked: string): ServiceError {
  if (error instanceof ServiceError) return error;
  // An error of the database carries the values that were written, so only its message and place are logged.
  console.error(asked, error instanceof Error ? error.stack : typeof error);
  return new ServiceError('failed', 'The services could not do this.');
}
