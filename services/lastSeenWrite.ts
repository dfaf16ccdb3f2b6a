import type { Write } from '#wire/documents.ts';
import { Timestamp } from '#wire/values.ts';

/** Stores that the user was last seen just now. */
export const lastSeenWrite = (uid: string): Write => ({
  kind: 'update',
  path: `users/${uid}`,
  data: { last_seen: Timestamp.now() },
});
