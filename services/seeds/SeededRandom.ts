/** A pseudo-random number generator with a fixed seed, so that every new marketplace is the same. */
export class SeededRandom {
  constructor(private state: number) {}

  /** Returns a number from 0 up to but not including 1. */
  next(): number {
    this.state = (this.state + 0x6d2b79f5) | 0;
    let mixed = Math.imul(this.state ^ (this.state >>> 15), 1 | this.state);
    mixed = (mixed + Math.imul(mixed ^ (mixed >>> 7), 61 | mixed)) ^ mixed;
    return ((mixed ^ (mixed >>> 14)) >>> 0) / 2 ** 32;
  }

  between(min: number, max: number): number {
    return min + this.next() * (max - min);
  }

  integer(min: number, max: number): number {
    return Math.floor(this.between(min, max + 1));
  }

  chance(probability: number): boolean {
    return this.next() < probability;
  }

  pick<T>(list: readonly T[]): T {
    return list[Math.floor(this.next() * list.length)] as T;
  }

  /** Picks up to `count` different elements, in random order. */
  sample<T>(list: readonly T[], count: number): T[] {
    const rest = [...list];
    return Array.from({ length: Math.min(count, rest.length) }, () => {
      const [element] = rest.splice(Math.floor(this.next() * rest.length), 1);
      return element as T;
    });
  }

  /** Picks elements with a higher weight more often. */
  pickWeighted<T>(list: readonly T[], weightOf: (one: T) => number): T {
    let remaining = this.next() * list.reduce((sum, one) => sum + weightOf(one), 0);
    const found = list.find((one) => {
      remaining -= weightOf(one);
      return remaining < 0;
    });
    return found ?? (list.at(-1) as T);
  }
}
