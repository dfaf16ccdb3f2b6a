import { expect, test } from 'vitest';
import { getTimeFromDuration } from './getTimeFromDuration.ts';

test.each([
  [0, '00:00'],
  [65.9, '01:05'],
  [3725, '02:05'],
])('%d seconds are shown as %s', (seconds, text) => {
  expect(getTimeFromDuration(seconds)).toBe(text);
});
