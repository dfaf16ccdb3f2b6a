import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { stack } from '#core/navigation/navigation.ts';
import { preferences } from '#platform/preferences.ts';
import { askForRating, countFirstStart } from './askForRating.tsx';

const hour = 60 * 60 * 1000;

// Files share the stack.
beforeEach(() => stack.closeAll(stack.open));
afterEach(() => {
  vi.useRealTimers();
  preferences.set('ask_for_rating_after', undefined);
});

/** Whether it asks at a start so many hours after the first one. */
async function asksAfter(hours: number): Promise<boolean> {
  vi.setSystemTime(hours * hour);
  const done = askForRating();
  const dialog = stack.open.find(({ kind }) => kind === 'dialog');
  dialog?.close();
  await done;
  return dialog !== undefined;
}

test('people are asked for a rating a day after the first start, then a day after each refusal', async () => {
  vi.setSystemTime(0);
  countFirstStart();
  const asked = [];
  for (const hours of [1, 23, 25, 26, 48, 50]) if (await asksAfter(hours)) asked.push(hours);
  expect(asked).toEqual([25, 50]);
});

test('whoever has rated the app is never asked again', async () => {
  preferences.set('ask_for_rating_after', null);
  expect(await asksAfter(1_000_000)).toBe(false);
});
