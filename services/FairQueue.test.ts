import { setImmediate as yieldToEventLoop } from 'node:timers/promises';
import { expect, test } from 'vitest';
import { FairQueue } from './FairQueue.ts';

test('runs the next task of the lane that has used the least time recently', async () => {
  let now = 0;
  const queue = new FairQueue(1, 0, () => now);
  let order = '';
  const run = (name: string, time: number, lanes = [name]) =>
    queue.run(async () => {
      order += name;
      now += time;
    }, lanes);
  const orderOf = async (...tasks: Promise<void>[]) => {
    await Promise.all(tasks);
    await yieldToEventLoop();
    const newOrder = order;
    order = '';
    return newOrder;
  };
  const many = (count: number, name: string, time: number) => Array.from({ length: count }, () => run(name, time));

  expect(await orderOf(run('a', 5))).toBe('a');
  // The first task starts at once, as no other task is waiting. Then a lane known to use little time goes before new
  // lanes, and these go before heavy ones.
  expect(await orderOf(...many(3, 'b', 200), ...many(2, 'c', 200), ...many(2, 'a', 5))).toBe('baacbcb');
  // A task shared by several lanes counts for the lightest one, so it does not wait behind the heavy lane.
  expect(await orderOf(run('b', 200), run('c', 200), run('s', 5, ['b', 'a']))).toBe('bsc');
  now += 50_000;
  expect(await orderOf(run('a', 5), run('d', 200), run('b', 200))).toBe('abd');
  // Waiting for a long time does not move a lane ahead of new lanes.
  const long = queue.run(async () => {
    await yieldToEventLoop();
    now += 50_000;
    void run('e', 5);
  }, ['long']);
  expect(await orderOf(long, run('d', 200), run('b', 200))).toBe('edb');
});
