import { expect, test, vi } from 'vitest';
import { ClearableList } from './ClearableList.ts';

test('clear shows the remaining items if it fails after deleting some of them', async () => {
  let stored = [1, 2, 3];
  const list = new ClearableList(
    async () => stored,
    async () => {
      stored = [3];
      throw new Error('offline');
    },
  );
  await list.pagedList.loadMore();
  await list.clear();
  await vi.waitFor(() => expect(list.pagedList.items).toEqual([3]));
});
