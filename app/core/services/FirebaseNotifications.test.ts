import type { ReactElement } from 'react';
import { afterAll, beforeAll, beforeEach, expect, test, vi } from 'vitest';
import { pushes } from '#platform/push.ts';
import type { RunningServices } from '#services/start.ts';
import { servicesForTests, signInAs, uniqueId } from '#testing/services.ts';
import type { PushMessage } from '#wire/push.ts';
import { AppUser } from '../models/AppUser.ts';
import { navigateNamed, navigateNamedRemoveUntil, stack } from '../navigation/navigation.ts';
import { registerRoutes } from '../navigation/routes.ts';
import { notices } from '../widgets/notices/notices.ts';
import { FirebaseNotifications } from './FirebaseNotifications.tsx';
import { SettingsProvider } from './SettingsProvider.ts';

let services: RunningServices;
const uid = uniqueId('reader');
const play = vi.fn((_address: string) => {});

registerRoutes({
  '/HomeScreen': () => 'home',
  '/order_details_screen': ({ id }) => `order ${id}`,
  '/my_client_details_screen': () => 'client',
});

beforeAll(async () => {
  services = await servicesForTests();
  await signInAs(uid, { uid, user_pn_token: [pushes.token] });
  vi.stubGlobal(
    'Audio',
    class {
      constructor(readonly address: string) {}
      play = async () => play(this.address);
    },
  );
  FirebaseNotifications.instance.setUpListeners();
  FirebaseNotifications.instance.setUpListeners();
});
afterAll(() => {
  vi.unstubAllGlobals();
});

beforeEach(() => {
  play.mockClear();
  SettingsProvider.instance.setAppUser(new AppUser({ uid }));
  navigateNamedRemoveUntil('/HomeScreen');
});

const banners = () =>
  notices.visibleNotices
    .filter(({ kind }) => kind === 'push')
    .map(({ content }) => content as ReactElement<{ open(): void }>);

async function tapBannerOf(message: Partial<PushMessage>): Promise<void> {
  await services.push.send(uid, message as PushMessage);
  await expect.poll(banners).toHaveLength(1);
  banners()[0]?.props.open();
  expect(banners()).toEqual([]);
}

test.each([
  ['an order', '/order_details_screen?id=7', 'order 7', 'notice'],
  ['an order that waits for a provider', '/main_order_details_screen', undefined, 'order'],
  ['a client', '/my_client_details_screen?id=7', undefined, 'notice'],
  ['an order with an invalid query', '/order_details_screen?id=%', 'order %', 'notice'],
  ['a link with a script', 'javascript:alert(1)', undefined, 'notice'],
])('a message about %s plays one sound, and a tap opens only an allowed page', async (_what, route, page, sound) => {
  await tapBannerOf({ notification: { title: 'Hello', body: '' }, data: { route } });
  expect(stack.screens.map((screen) => screen.page)).toEqual(page ? ['home', page] : ['home']);
  expect(play).toHaveBeenCalledExactlyOnceWith(expect.stringContaining(sound));
});

test('an empty message is shown without an error, and without a sound if the user has muted notifications', async () => {
  SettingsProvider.instance.setAppUser(new AppUser({ uid, muteUserNotificationSound: true }));
  await tapBannerOf({});
  expect(stack.screens).toHaveLength(1);
  expect(play).not.toHaveBeenCalled();
});

test('no banner is shown for the page that is on top', async () => {
  const messageAboutOrder = (id: string) => ({
    notification: { title: id, body: '' },
    data: { route: `/order_details_screen?id=${id}` },
  });
  navigateNamed('/order_details_screen', { id: '7' });
  await services.push.send(uid, messageAboutOrder('7') as PushMessage);
  await expect.poll(() => play.mock.calls.length).toBe(1);
  expect(banners()).toEqual([]);
  await tapBannerOf(messageAboutOrder('8'));
  expect(stack.screens.map(({ page }) => page)).toEqual(['home', 'order 7', 'order 8']);
  await services.push.send(uid, messageAboutOrder('9') as PushMessage);
  await expect.poll(banners).toHaveLength(1);
  navigateNamed('/order_details_screen', { id: '10' });
  expect(banners()).toHaveLength(1);
  navigateNamed('/order_details_screen', { id: '9' });
  expect(banners()).toEqual([]);
});
