import { expect, test, vi } from 'vitest';
import { Preferences } from './preferences.ts';

const storedTexts = new Map<string, string>();
const storage = (isFull = false) => ({
  getItem: (key: string) => storedTexts.get(key) ?? null,
  removeItem: (key: string) => void storedTexts.delete(key),
  setItem(key: string, value: string) {
    if (isFull) throw new DOMException('The quota has been exceeded.', 'QuotaExceededError');
    storedTexts.set(key, value);
  },
});

test('values are kept after the page is closed, even if they are false, and unreadable ones count as absent', () => {
  const preferences = new Preferences(storage());
  preferences.set('is_first_time_to_open_app', false);
  preferences.set('user_stored_locale', 'en_US');
  storedTexts.set('signed_in', '{"uid":');
  const next = new Preferences(storage());
  expect([next.get('is_first_time_to_open_app'), next.get('user_stored_locale'), next.get('signed_in')]).toEqual([
    false,
    'en_US',
    undefined,
  ]);
});

test('values that the browser refuses to store are kept until the page is closed', () => {
  storedTexts.set('user_stored_locale', '"en_US"');
  for (const preferences of [new Preferences(storage(true)), new Preferences(undefined)]) {
    preferences.set('user_stored_locale', 'ar_SA');
    expect(preferences.get('user_stored_locale')).toBe('ar_SA');
    preferences.set('user_stored_locale', undefined);
    expect(preferences.get('user_stored_locale')).toBeUndefined();
  }
});

test('listeners are called when a page returns from the back/forward cache, since values may have changed', () => {
  const page = new EventTarget();
  vi.stubGlobal('addEventListener', page.addEventListener.bind(page));
  const changed = vi.fn();
  new Preferences(storage()).listen('signed_in', changed);
  vi.unstubAllGlobals();
  page.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: false }));
  expect(changed).not.toHaveBeenCalled();
  page.dispatchEvent(Object.assign(new Event('pageshow'), { persisted: true }));
  expect(changed).toHaveBeenCalledOnce();
});
