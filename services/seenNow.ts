import type { Write } from '#wire/documents.ts';
import { Timestamp } from '#wire/values.ts';

/** Whoever has just answered was there. */
export const seenNow = (uid: string): Write => ({
  kind: 'update',
  path: `users/${uid}`,
  data: { last_seen: Timestamp.now() },
});
