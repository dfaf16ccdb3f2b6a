import { ServiceError } from '#wire/documents.ts';
import { logFailure } from './logFailure.ts';
import { DatabaseAway } from './sql/sql.ts';

/** Meant for the app as it is, or logged and told in general words. */
export function errorForApp(error: unknown, asked: string): ServiceError {
  if (error instanceof ServiceError) return error;
  if (error instanceof DatabaseAway) return new ServiceError('offline', error.message);
  logFailure(asked, error);
  return new ServiceError('failed', 'The services could not do this.');
}
