import { setImmediate as nextRound } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { Turns } from './Turns.ts';

test('the next turn goes to whoever has used the least time lately', async () => {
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
  // The first finds nobody there. Then somebody who is known to ask for little comes before new ones and all others.
  expect(await orderOf(...many(3, 'b', 200), ...many(2, 'c', 200), ...many(2, 'a', 5))).toBe('baacbcb');
  // What several share does not wait for the one who asks for much.
  expect(await orderOf(take('b', 200), take('c', 200), take('s', 5, ['b', 'a']))).toBe('bsc');
  now += 50_000;
  expect(await orderOf(take('a', 5), take('d', 200), take('b', 200))).toBe('abd');
  // Nobody becomes a new one by waiting.
  const long = turns.take(async () => {
    await nextRound();
    now += 50_000;
    void take('e', 5);
  });
  expect(await orderOf(long, take('d', 200), take('b', 200))).toBe('edb');
});
