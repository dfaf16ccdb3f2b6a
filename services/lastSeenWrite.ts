import type { Write } from '#wire/documents.ts';
import { Timestamp } from '#wire/values.ts';

export const lastSeenWrite = (uid: string): Write => ({
  kind: 'update',
  path: `users/${uid}`,
  data: { last_seen: Timestamp.now() },
});
