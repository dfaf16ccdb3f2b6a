import { setImmediate as nextRound } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { Turns } from './Turns.ts';

test('gives the next turn to the lane that has used the least time recently', async () => {
  let now = 0;
  const turns = new Turns(1, 0, () => now);
  let order = '';
  const take = (name: string, time: number, lanes = [name]) =>
    turns.take(async () => {
      order += name;
      now += time;
    }, lanes);
  const orderOf = async (...taken: Promise<void>[]) => {
    await Promise.all(taken);
    await nextRound();
    const taking = order;
    order = '';
    return taking;
  };
  const many = (count: number, name: string, time: number) => Array.from({ length: count }, () => take(name, time));

  expect(await orderOf(take('a', 5))).toBe('a');
  // The first task starts at once, as no other task is waiting. Then a lane known to use little time goes before new
  // lanes, and these go before heavy ones.
  expect(await orderOf(...many(3, 'b', 200), ...many(2, 'c', 200), ...many(2, 'a', 5))).toBe('baacbcb');
  // A task shared by several lanes counts for the lightest one, so it does not wait behind the heavy lane.
  expect(await orderOf(take('b', 200), take('c', 200), take('s', 5, ['b', 'a']))).toBe('bsc');
  now += 50_000;
  expect(await orderOf(take('a', 5), take('d', 200), take('b', 200))).toBe('abd');
  // However long a lane waits, it stays behind new lanes.
  const long = turns.take(async () => {
    await nextRound();
    now += 50_000;
    void take('e', 5);
  });
  expect(await orderOf(long, take('d', 200), take('b', 200))).toBe('edb');
});
