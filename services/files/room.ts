// How much people may upload. A full disk would keep everybody from writing anything.

import { ServiceError } from '#wire/documents.ts';

const leastFree = 1_000_000_000;
/** Agencies have thousands of pictures, so only a day has a limit. */
const mostInADay = 5_000_000_000;
const lookEvery = 16_000_000;

type Sizes = {
  free(): Promise<number>;
  /** What the person has uploaded within a day. */
  receivedFrom(uid: string): Promise<number>;
};

export function openRoom({ free, receivedFrom }: Sizes) {
  /** By person: many uploads at once gain nothing. */
  const arriving = new Map<string, number>();

  let wasFull = false;
  async function checkDisk(): Promise<void> {
    const isFull = (await free()) < leastFree;
    if (isFull !== wasFull)
      console.error(
        isFull ? 'Less than 1 GB is free: no files are taken until there is more.' : 'Files are taken again.',
      );
    wasFull = isFull;
    if (isFull) throw new ServiceError('failed', 'There is no room for files at the moment.');
  }

  return {
    /** Passes on what somebody uploads, as long as there is room for it. */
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
