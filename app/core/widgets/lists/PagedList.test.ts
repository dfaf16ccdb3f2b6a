import { expect, test, vi } from 'vitest';
import { PagedList } from './PagedList.ts';

test('reload waits for a page that is still loading, then reloads all pages once', async () => {
  let stored = [1, 2, 3];
  let respond = () => {};
  const read = vi.fn(async (place = 0) => {
    if (place === 1 && stored[0] === 1)
      await new Promise<void>((resolve) => {
        respond = resolve;
      });
    return { items: stored.slice(place, place + 1), next: place < 2 ? place + 1 : undefined };
  });
  const list = new PagedList<number, number>(read);
  await list.loadMore();
  void list.loadMore();
  const reload = list.reload();
  await new Promise((resolve) => setTimeout(resolve, 20));
  expect(read).toHaveBeenCalledTimes(2);
  stored = [4, 5, 6];
  respond();
  await reload;
  expect([list.items, read.mock.calls.length]).toEqual([[4, 5], 4]);
  await list.loadMore();
  expect([list.items, list.hasMore]).toEqual([[4, 5, 6], false]);
});
