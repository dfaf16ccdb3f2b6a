import { setImmediate as nextRound } from 'node:timers/promises';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { Limiter } from '../Limiter.ts';

type Gzipped = Uint8Array<ArrayBuffer>;

/** Estimated memory in bytes that an entry needs in addition to its content. */
const entryOverhead = 200;

/** Creates an LRU cache of gzipped content. Simultaneous requests for an entry generate it only once. */
export function createGzipCache(maxBytes: number): (key: string, make: () => Uint8Array | string) => Promise<Gzipped> {
  const entries = new Map<string, Gzipped>();
  const pending = new Map<string, Promise<Gzipped>>();
  const limiter = new Limiter(1);
  let freeBytes = maxBytes;

  function store(key: string, gzipped: Gzipped): void {
    entries.set(key, gzipped);
    freeBytes -= gzipped.length + entryOverhead;
    for (const [oldest, { length }] of entries) {
      if (freeBytes >= 0) break;
      entries.delete(oldest);
      freeBytes += length + entryOverhead;
    }
  }

  return (key, make) => {
    const found = entries.get(key);
    if (found) {
      entries.delete(key);
      entries.set(key, found);
      return Promise.resolve(found);
    }
    const result =
      pending.get(key) ??
      limiter
        .run(async () => {
          // `make` blocks the event loop, so let the server answer other requests first.
          await nextRound();
          const gzipped = new Uint8Array(await promisify(gzip)(make()));
          store(key, gzipped);
          return gzipped;
        })
        .finally(() => pending.delete(key));
    pending.set(key, result);
    return result;
  };
}
