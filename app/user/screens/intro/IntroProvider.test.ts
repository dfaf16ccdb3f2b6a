import { afterEach, beforeEach, describe, expect, test, vi } from 'vitest';
import { AppCache } from '#core/data/AppCache.ts';
import { AppUser } from '#core/models/AppUser.ts';
import { navigateRemoveUntil, stack } from '#core/navigation/navigation.ts';
import { registerRoutes } from '#core/navigation/routes.ts';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { identity } from '#platform/identity.ts';
import { network } from '#platform/network.ts';
import { preferences } from '#platform/preferences.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import { IntroProvider } from './IntroProvider.tsx';

const { config } = await servicesForTests();
const settings = SettingsProvider.instance;

registerRoutes({
  '/AuthScreen': () => 'sign-in',
  '/HomeScreen': () => 'home',
  '/BlockedUserScreen': () => 'blocked',
});

beforeEach(() => {
  // The real `watch` needs a browser.
  vi.spyOn(network, 'watch').mockImplementation(() => {});
  preferences.set('remote_values', undefined);
  navigateRemoveUntil('splash');
});
afterEach(() => vi.restoreAllMocks());

const screens = () => stack.screens.map(({ page }) => page);

test.each<[string, StoredMap | undefined, string]>([
  ['an account', { full_name: 'Sara' }, 'home'],
  ['a blocked account', { is_blocked: true }, 'blocked'],
  ['an unfinished account', undefined, 'sign-in'],
])('opens the right first screen for a user with %s', async (_, user, screen) => {
  const uid = uniqueId();
  await signInAs(uid, user && { uid, ...user });
  await settings.initializeApp();
  await new IntroProvider().start();
  expect([screens(), identity.uid]).toEqual([[screen], user && uid]);
});

test.each([
  ['20', 20],
  ['abc', 50],
])('reads the configured page size "%s" as %i', async (text, size) => {
  identity.signOut();
  await config.set('pagination_hits_per_page', text);
  await new IntroProvider().start();
  expect([AppCache.instance.getCachedObjects('pagination_hits_per_page'), screens()]).toEqual([size, ['sign-in']]);
});

describe('after ten seconds without a response the splash screen shows an error, and continues', () => {
  let intro: IntroProvider;
  let start: Promise<void>;
  let uid: string;
  let answer = () => {};
  let fail = (_: Error) => {};
  beforeEach(async () => {
    uid = uniqueId();
    await signInAs(uid, { uid });
    settings.ready = new Promise((resolve, reject) => {
      answer = resolve;
      fail = reject;
    });
    intro = new IntroProvider();
    vi.useFakeTimers({ toFake: ['setTimeout'] });
    start = intro.start();
    await vi.advanceTimersByTimeAsync(10_000);
    vi.useRealTimers();
    await vi.waitFor(() => expect(intro.hasFailed).toBe(true));
    expect(screens()).toEqual(['splash']);
  });

  test('once the answer arrives', async () => {
    settings.setAppUser(new AppUser({ uid }));
    answer();
    await start;
    expect(screens()).toEqual(['home']);
  });

  test('once the services are back', async () => {
    const onReturnSpy = vi.spyOn(network, 'onReachableAgain');
    const read = vi.spyOn(UsersRepo.instance, 'getAppUser').mockRejectedValue(new Error('away'));
    fail(new Error('away'));
    await start;
    expect([intro.hasFailed, screens()]).toEqual([true, ['splash']]);

    read.mockRestore();
    onReturnSpy.mock.lastCall?.[0]();
    await vi.waitFor(() => expect([intro.hasFailed, screens()]).toEqual([false, ['home']]));
  });
});
