import { setImmediate as nextRound } from 'node:timers/promises';
import { promisify } from 'node:util';
import { gzip } from 'node:zlib';
import { Turns } from '../Turns.ts';

type Packed = Uint8Array<ArrayBuffer>;

/** Estimated memory in bytes that an entry needs in addition to its content. */
const frame = 200;

/**
 * Creates a cache for generated content, stored in gzip format. `most` is its maximum size in bytes; the least recently
 * used entries are removed first. Simultaneous requests for an entry generate it only once.
 */
export function keeping(most: number): (name: string, make: () => Uint8Array | string) => Promise<Packed> {
  const kept = new Map<string, Packed>();
  const begun = new Map<string, Promise<Packed>>();
  const turns = new Turns(1);
  let free = most;

  function keep(name: string, packed: Packed): void {
    kept.set(name, packed);
    free -= packed.length + frame;
    for (const [oldest, { length }] of kept) {
      if (free >= 0) break;
      kept.delete(oldest);
      free += length + frame;
    }
  }

  return (name, make) => {
    const found = kept.get(name);
    if (found) {
      kept.delete(name);
      kept.set(name, found);
      return Promise.resolve(found);
    }
    const making =
      begun.get(name) ??
      turns
        .take(async () => {
          // `make` blocks the event loop, so let the server answer other requests first.
          await nextRound();
          const packed = new Uint8Array(await promisify(gzip)(make()));
          keep(name, packed);
          return packed;
        })
        .finally(() => begun.delete(name));
    begun.set(name, making);
    return making;
  };
}
