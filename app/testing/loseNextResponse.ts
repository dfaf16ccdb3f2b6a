import { vi } from 'vitest';
import { documents } from '#platform/documents.ts';
import { ServiceError } from '#wire/documents.ts';

/** Simulates a lost response: the app's next write is stored but fails with an error. */
export function loseNextResponse(): void {
  const write = documents.write.bind(documents);
  vi.spyOn(documents, 'write').mockImplementationOnce(async (...writes) => {
    await write(...writes);
    throw new ServiceError('offline', 'The response was lost.');
  });
}
