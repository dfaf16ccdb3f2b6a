import type { Write } from '#wire/documents.ts';
import { Timestamp } from '#wire/values.ts';

/** Stores that a user was seen just now, for users who have just answered. */
export const lastSeenWrite = (uid: string): Write => ({
  kind: 'update',
  path: `users/${uid}`,
  data: { last_seen: Timestamp.now() },
});
