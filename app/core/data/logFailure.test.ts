import { expect, test, vi } from 'vitest';
import { logFailure } from './logFailure.ts';

test('logs the cause of an unexpected error without personal data', () => {
  const warn = vi.spyOn(console, 'warn').mockImplementation(() => {});
  logFailure('categories', new TypeError('"+966 50 123 4567" is not iterable'));
  expect(warn).toHaveBeenCalledExactlyOnceWith(
    'categories',
    expect.stringMatching(/^TypeError: "…" is not iterable\n.*logFailure\.test/),
  );
  warn.mockRestore();
});
