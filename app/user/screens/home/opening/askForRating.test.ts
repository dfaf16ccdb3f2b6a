import { afterEach, beforeEach, expect, test, vi } from 'vitest';
import { stack } from '#core/navigation/navigation.ts';
import { preferences } from '#platform/preferences.ts';
import { askForRating, scheduleFirstRatingRequest } from './askForRating.tsx';

const hour = 60 * 60 * 1000;

// All test files share the navigation stack.
beforeEach(() => stack.closeAll(stack.openEntries));
afterEach(() => {
  vi.useRealTimers();
  preferences.set('ask_for_rating_after', undefined);
});

/** Whether the dialog opens when the app is started this many hours after the first start. */
async function asksAfter(hours: number): Promise<boolean> {
  vi.setSystemTime(hours * hour);
  const done = askForRating();
  const dialog = stack.openEntries.find(({ kind }) => kind === 'dialog');
  dialog?.close();
  await done;
  return dialog !== undefined;
}

test('asks for a rating one day after the first start, and again one day after each refusal', async () => {
  vi.setSystemTime(0);
  scheduleFirstRatingRequest();
  const asked = [];
  for (const hours of [1, 23, 25, 26, 48, 50]) if (await asksAfter(hours)) asked.push(hours);
  expect(asked).toEqual([25, 50]);
});

test('never asks again after the user has rated the app', async () => {
  preferences.set('ask_for_rating_after', null);
  expect(await asksAfter(1_000_000)).toBe(false);
});
