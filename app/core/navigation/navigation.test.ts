import { beforeEach, expect, test, vi } from 'vitest';
import { identity } from '#platform/identity.ts';
import { AuthService } from '../data/AuthService.ts';
import { AppUser } from '../models/AppUser.ts';
import { SettingsProvider } from '../services/SettingsProvider.ts';
import { finishSignIn, openAddress, openLaunchAddress } from './deepLinks.ts';
import {
  closeAccountScreens,
  isBottomScreen,
  navigateNamed,
  navigateNamedRemoveUntil,
  navigateRemoveUntil,
  navigateReplacement,
  navigateTo,
  openDialog,
  openLoadingOverlay,
  openSheet,
  returnTo,
  stack,
} from './navigation.ts';
import { registerRoutes } from './routes.ts';

const openPages = () => stack.openEntries.map(({ page, kind }) => page ?? kind);

registerRoutes({
  '/OrderScreen': () => 'my orders',
  '/order_details_screen': ({ id }) => `order ${id}`,
  '/campaign_details_screen': ({ campaignId }) => `campaign ${campaignId}`,
  '/AuthScreen': () => 'sign in',
  '/HomeScreen': () => 'map',
  '/intro_screen': () => 'start',
  '/BlockedUserScreen': () => 'blocked',
  '/messages_screen': ({ id }) => `chat ${id}`,
});

beforeEach(() => {
  // All test files share the stored sign-in.
  identity.signOut();
  SettingsProvider.instance.setAppUser(new AppUser({ uid: 'sara' }));
  for (const { kind, close } of stack.openEntries) if (kind === 'overlay') close();
  navigateRemoveUntil('home');
});

test('each way of opening a screen closes the right entries and resolves their results', async () => {
  const order = navigateTo('order');
  const question = openDialog('sure?');
  navigateReplacement('offers');
  expect(openPages()).toEqual(['home', 'offers']);
  expect(await Promise.all([order.result, question.result])).toEqual([undefined, undefined]);

  navigateTo('payment');
  navigateNamedRemoveUntil('/OrderScreen', isBottomScreen);
  expect(openPages()).toEqual(['home', 'my orders']);

  navigateRemoveUntil('sign in');
  expect(openPages()).toEqual(['sign in']);
});

test('the answer to the sign-in dialog does not become the result of the screen that the guest wanted to open', async () => {
  SettingsProvider.instance.setAppUser(undefined);
  for (const button of ['posBtnPressed', 'negBtnPressed']) {
    const payment = navigateTo<boolean>('payment', { mustLogged: true });
    Object(stack.top?.page).props[button]();
    expect(await payment.result).toBeUndefined();
  }
});

test('only the first result counts, and the last screen does not close', async () => {
  const picker = navigateTo<number>('picker');
  picker.close(7);
  picker.close(8);
  expect(await picker.result).toBe(7);

  stack.top?.close();
  expect(openPages()).toEqual(['home']);
});

test.each([
  ['navigateTo', () => navigateTo('new campaign', { mustLogged: true })],
  ['navigateNamed', () => navigateNamed('/order_details_screen', { id: '7' })],
])('a screen that needs an account, opened by %s, asks guests to sign in', async (_way, openScreen) => {
  openScreen();
  expect(openPages()).toEqual(['home', expect.stringMatching(/new campaign|order 7/)]);
  stack.goBack(1);

  SettingsProvider.instance.setAppUser(undefined);
  const screen = openScreen();
  expect(stack.openEntries.map(({ kind }) => kind)).toEqual(['screen', 'dialog']);
  stack.goBack(1);
  expect(await screen.result).toBeUndefined();
  expect(openPages()).toEqual(['home']);
});

test('the overlay stays above newly opened entries, and only its owner closes it', () => {
  const overlay = openLoadingOverlay();
  navigateTo('order');
  openDialog('sure?');
  stack.goBack(1);
  expect(openPages()).toEqual(['home', 'order', 'sure?', 'overlay']);

  navigateRemoveUntil('sign in');
  expect(openPages()).toEqual(['sign in', 'overlay']);
  overlay.close();
  expect(openPages()).toEqual(['sign in']);
});

test('signing out closes everything that needs an account, and opens the home screen if nothing else is left', () => {
  navigateNamed('/OrderScreen');
  openDialog('a question about them');
  navigateNamed('/campaign_details_screen', { campaignId: 'c1' });
  navigateTo('its pictures');
  navigateTo('its payment', { mustLogged: true });
  navigateTo('cards');
  openSheet('a code');
  closeAccountScreens();
  expect(openPages()).toEqual(['home', 'campaign c1', 'its pictures']);

  navigateNamedRemoveUntil('/OrderScreen');
  closeAccountScreens();
  expect(openPages()).toEqual(['map']);
});

test('returnTo closes everything above the screen, or nothing if the screen is not open', () => {
  navigateNamedRemoveUntil('/OrderScreen', isBottomScreen);
  navigateTo('order');
  openDialog('sure?');
  expect(returnTo(({ name }) => name === '/HomeScreen')).toBe(false);
  expect(openPages()).toEqual(['home', 'my orders', 'order', 'sure?']);
  expect(returnTo(({ name }) => name === '/OrderScreen')).toBe(true);
  expect(openPages()).toEqual(['home', 'my orders']);
});

test.each([
  ['/order_details_screen?id=7', 'order 7'],
  ['/?campaignId=7&id=..', 'campaign 7'],
  ['/order_details_screen?id=a%20b%3F', 'order a b?'],
  ['/order_details_screen?id=7%2Foffers%2F1', undefined],
  ['/order_details_screen?id=..', undefined],
  ['/order_details_screen?id=', undefined],
  ['/order_details_screen/7', undefined],
  ['/SpecialScreen', undefined],
  ['/AuthScreen', undefined],
  ['//elsewhere.example/OrderScreen', undefined],
  ['javascript:alert(1)', undefined],
  ['/constructor', undefined],
])('the address %s opens %s', (address, page) => {
  openAddress(address);
  expect(openPages()).toEqual(page ? ['home', page] : ['home']);
});

test.each(['/intro_screen', '/BlockedUserScreen'])('opening %s restarts the app, except at launch', (address) => {
  navigateNamedRemoveUntil('/HomeScreen');
  openLaunchAddress(address);
  expect(openPages()).toEqual(['map']);
  navigateNamed('/OrderScreen');
  openAddress(address);
  expect(openPages()).toEqual(['start']);
});

test('a blocked user can open only the chat with support, after the dialog that says they are blocked', () => {
  SettingsProvider.instance.setAppUser(new AppUser({ uid: 'sara', isBlocked: true }));
  const id = 'QeshSupportTeam-sara-1';
  const supportChatAddress = `/messages_screen?id=${id}`;
  openLaunchAddress('/messages_screen?id=omar-sara-null');
  navigateNamedRemoveUntil('/BlockedUserScreen');
  const dialog = openDialog('you are blocked');
  expect(openPages()).toEqual(['blocked', 'you are blocked']);
  const chat = navigateNamed('/messages_screen', { id });
  expect(stack.address).toBe(supportChatAddress);

  chat.close();
  dialog.close();
  openLaunchAddress(supportChatAddress);
  expect([openPages(), stack.address]).toEqual([['blocked'], supportChatAddress]);
  openDialog('you are blocked');
  expect(openPages()).toEqual(['blocked', 'you are blocked', `chat ${id}`]);
});

test('the page that a guest signs in from opens again above home, and the browser shows its address until then', () => {
  SettingsProvider.instance.setAppUser(undefined);
  const address = '/campaign_details_screen?campaignId=c1';
  openAddress(address);
  navigateNamed('/AuthScreen');
  expect(stack.address).toBe(address);
  finishSignIn('/HomeScreen');
  expect([openPages(), stack.address]).toEqual([['map', 'campaign c1'], address]);

  stack.goBack(1);
  const [map] = stack.screens;
  navigateNamed('/AuthScreen');
  finishSignIn('/HomeScreen');
  expect([stack.screens, stack.address]).toEqual([[map], '/HomeScreen']);
});

test('a user who signs in after another user gets a new map', () => {
  vi.spyOn(AuthService.instance, 'currentUserUid').mockReturnValueOnce('omar');
  navigateNamedRemoveUntil('/HomeScreen');
  const [map] = stack.screens;
  finishSignIn('/HomeScreen');
  expect(openPages()).toEqual(['map']);
  expect(stack.screens).not.toContain(map);
});

test.each([
  [
    'signs in gets to the screen that they requested last',
    new AppUser({ uid: 'sara' }),
    '/HomeScreen',
    ['map', 'my orders'],
  ],
  ['continues without an account stays on the map', undefined, '/HomeScreen', ['map']],
  [
    'signs in to a blocked account only gets to the screen for blocked users',
    new AppUser({ uid: 'sara', isBlocked: true }),
    '/BlockedUserScreen',
    ['blocked'],
  ],
] as const)('a guest who %s', async (_, user, next, opened) => {
  SettingsProvider.instance.setAppUser(undefined);
  // Only the latest request counts.
  for (const open of [() => navigateTo('payment', { mustLogged: true }), () => navigateNamed('/OrderScreen')]) {
    open();
    Object(stack.top?.page).props.posBtnPressed();
  }
  SettingsProvider.instance.setAppUser(user);
  finishSignIn(next);
  await new Promise(setImmediate);
  expect(openPages()).toEqual(opened);
});

test('the page on top does not open again, even if its address has other parameters', () => {
  openAddress('/order_details_screen?id=7');
  openDialog('sure?');
  openAddress('/order_details_screen?sender=sara&id=7');
  expect(openPages()).toEqual(['home', 'order 7', 'sure?']);
  openAddress('/order_details_screen?id=8');
  openAddress('/order_details_screen?id=7');
  expect(openPages()).toEqual(['home', 'order 7', 'sure?', 'order 8', 'order 7']);

  for (const id of ['1', '1', '2']) openAddress(`/?campaignId=${id}`);
  expect(openPages().slice(5)).toEqual(['campaign 1', 'campaign 2']);
});
