// Limits for uploads. A full disk would keep all users from storing anything.

import { ServiceError } from '#wire/documents.ts';

const leastFree = 1_000_000_000;
/** In bytes per user. There is only a daily limit, because agencies have thousands of pictures. */
const mostInADay = 5_000_000_000;
const lookEvery = 16_000_000;

type Sizes = {
  free(): Promise<number>;
  /** Number of bytes that the user has uploaded within the last day. */
  receivedFrom(uid: string): Promise<number>;
};

export function openRoom({ free, receivedFrom }: Sizes) {
  /**
   * Bytes of the uploads in progress, by user. They are included in the limit, so that simultaneous uploads cannot
   * exceed it.
   */
  const arriving = new Map<string, number>();

  let wasFull = false;
  async function checkDisk(): Promise<void> {
    const isFull = (await free()) < leastFree;
    if (isFull !== wasFull)
      console.error(
        isFull
          ? 'Less than 1 GB of disk space is free. Uploads are rejected until there is more.'
          : 'There is enough free disk space again. Uploads are accepted.',
      );
    wasFull = isFull;
    if (isFull) throw new ServiceError('failed', 'There is no room for files at the moment.');
  }

  return {
    /** Passes on the content of an upload. Throws if the user reaches the daily limit or the disk runs out of space. */
    async *take(uid: string, size: number, content: AsyncIterable<Uint8Array>): AsyncGenerator<Uint8Array> {
      const claimed = (arriving.get(uid) ?? 0) + size;
      arriving.set(uid, claimed);
      try {
        if ((await receivedFrom(uid)) + claimed > mostInADay)
          throw new ServiceError('refused', 'This is too much to upload within a day.');
        await checkDisk();
        let unchecked = 0;
        for await (const piece of content) {
          unchecked += piece.length;
          if (unchecked > lookEvery) {
            unchecked = 0;
            await checkDisk();
          }
          yield piece;
        }
      } finally {
        const left = (arriving.get(uid) ?? 0) - size;
        if (left > 0) arriving.set(uid, left);
        else arriving.delete(uid);
      }
    },
  };
}
