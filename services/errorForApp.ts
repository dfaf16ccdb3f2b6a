import { ServiceError } from '#wire/documents.ts';
import { logFailure } from './logFailure.ts';
import { DatabaseUnavailableError } from './sql/sql.ts';

/** Returns the error to send to the app. Unexpected errors are logged and replaced by a general message. */
export function errorForApp(error: unknown, requestName: string): ServiceError {
  if (error instanceof ServiceError) return error;
  if (error instanceof DatabaseUnavailableError) return new ServiceError('offline', error.message);
  logFailure(requestName, error);
  return new ServiceError('failed', 'Something went wrong on the server.');
}
