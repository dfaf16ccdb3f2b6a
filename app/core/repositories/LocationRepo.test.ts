import { afterEach, expect, test, vi } from 'vitest';
import { GeoPoint } from '#wire/values.ts';
import { LocationRepo } from './LocationRepo.ts';

const repo = LocationRepo.instance;
const denied = { code: 1, PERMISSION_DENIED: 1 };
const unavailable = { code: 2, PERMISSION_DENIED: 1 };
const riyadh = { coords: { latitude: 24.7, longitude: 46.7 } };

type Answer = typeof riyadh | typeof denied | undefined;

/**
 * Simulates the browser's geolocation. `remembered` contains the permission before and after the prompt; `answer` is
 * the position or the error that the browser returns.
 */
function stubBrowser(answer: Answer, ...remembered: (PermissionState | undefined)[]) {
  const getCurrentPosition = vi.fn((found: (position: unknown) => void, failed: (error: unknown) => void) => {
    if (answer) 'coords' in answer ? found(answer) : failed(answer);
  });
  const query = async () => {
    const state = remembered.length > 1 ? remembered.shift() : remembered[0];
    if (!state) throw new TypeError('This browser does not tell.');
    return { state };
  };
  vi.stubGlobal('navigator', { geolocation: { getCurrentPosition }, permissions: { query } });
  return getCurrentPosition;
}

afterEach(() => {
  vi.useRealTimers();
  vi.unstubAllGlobals();
});

test.each<[what: string, permission: string, asked: number, answer: Answer, ...(PermissionState | undefined)[]]>([
  ['was allowed before', 'granted', 0, riyadh, 'granted'],
  ['was permanently denied before', 'deniedForever', 0, denied, 'denied'],
  ['is allowed at the prompt', 'granted', 1, riyadh, 'prompt', 'granted'],
  ['is permanently denied at the prompt', 'deniedForever', 1, denied, 'prompt', 'denied'],
  ['is denied once', 'denied', 1, denied, 'prompt'],
  ['is allowed, but no position is found', 'granted', 1, unavailable, 'prompt', 'granted'],
  ['is allowed in a browser that does not report permissions', 'granted', 1, unavailable, undefined],
  ['is denied in a browser that does not report permissions', 'denied', 1, denied, undefined],
])('if location access %s, the permission is %s', async (_, permission, asked, answer, ...remembered) => {
  const getCurrentPosition = stubBrowser(answer, ...remembered);
  expect(await repo.requestLocationPermission()).toBe(permission);
  expect(getCurrentPosition).toHaveBeenCalledTimes(asked);
});

test('an unanswered permission prompt times out', async () => {
  vi.useFakeTimers();
  stubBrowser(undefined, 'prompt');
  const permission = repo.requestLocationPermission();
  const position = expect(repo.getLocation()).rejects.toThrow('unanswered');
  await vi.advanceTimersByTimeAsync(10_000);
  expect(await permission).toBe('denied');
  await position;
});

test('returns the position if the browser supports geolocation', async () => {
  stubBrowser(riyadh, 'granted');
  expect([await repo.locationServiceEnabled(), await repo.getLocation()]).toEqual([true, new GeoPoint(24.7, 46.7)]);
  vi.stubGlobal('navigator', {});
  expect([await repo.locationServiceEnabled(), await repo.requestLocationPermission()]).toEqual([
    false,
    'deniedForever',
  ]);
  await expect(repo.getLocation()).rejects.toThrow();
});
