// Limits for uploads. A full disk would keep all users from storing anything.

import { ServiceError } from '#wire/documents.ts';

const minFreeBytes = 1_000_000_000;
/** Daily limit per user, in bytes. There is no total limit, because agencies have thousands of pictures. */
const maxDailyBytes = 5_000_000_000;
const diskCheckIntervalBytes = 16_000_000;

type StorageSizes = {
  freeBytes(): Promise<number>;
  /** Number of bytes that the user has uploaded in the past 24 hours. */
  uploadedToday(uid: string): Promise<number>;
};

export function createUploadLimiter({ freeBytes, uploadedToday }: StorageSizes) {
  /**
   * Total size of the uploads in progress, by user. It counts towards the daily limit, so that simultaneous uploads
   * cannot exceed the limit together.
   */
  const pendingBytes = new Map<string, number>();

  let wasFull = false;
  async function checkDisk(): Promise<void> {
    const isFull = (await freeBytes()) < minFreeBytes;
    if (isFull !== wasFull)
      console.error(
        isFull
          ? 'Less than 1 GB of disk space is free. Uploads are rejected until there is more.'
          : 'There is enough free disk space again. Uploads are accepted.',
      );
    wasFull = isFull;
    if (isFull) throw new ServiceError('failed', 'There is currently no space for new files.');
  }

  return {
    /** Passes on the content of an upload. Throws if the user reaches the daily limit or the disk runs out of space. */
    async *limit(uid: string, size: number, content: AsyncIterable<Uint8Array>): AsyncGenerator<Uint8Array> {
      const claimed = (pendingBytes.get(uid) ?? 0) + size;
      pendingBytes.set(uid, claimed);
      try {
        if ((await uploadedToday(uid)) + claimed > maxDailyBytes)
          throw new ServiceError('upload-limit', 'You have reached the daily limit for uploads.');
        await checkDisk();
        let unchecked = 0;
        for await (const chunk of content) {
          unchecked += chunk.length;
          if (unchecked > diskCheckIntervalBytes) {
            unchecked = 0;
            await checkDisk();
          }
          yield chunk;
        }
      } finally {
        const left = (pendingBytes.get(uid) ?? 0) - size;
        if (left > 0) pendingBytes.set(uid, left);
        else pendingBytes.delete(uid);
      }
    },
  };
}
