import { beforeEach, expect, test } from 'vitest';
import { AppUser } from '../models/AppUser.ts';
import { SettingsProvider } from '../services/SettingsProvider.ts';
import { navigateNamed, navigateNamedRemoveUntil, navigateTo, stack } from './navigation.ts';
import { followRoute } from './openFromOutside.ts';
import { type RouteName, registerRoutes } from './routes.ts';
import { openTab, returnToTab, type Screens } from './tabs.ts';

const pages = {
  '/HomeScreen': 'home',
  '/HomeListScreen': 'list',
  '/SpecialOffersScreen': 'offers',
  '/OrderScreen': 'orders',
  '/AccountScreen': 'account',
  '/account_screen': 'account',
  '/order_details_screen': 'order',
} as const satisfies Partial<Record<RouteName, string>>;
for (const [name, page] of Object.entries(pages)) registerRoutes({ [name]: () => page });

const open = () => stack.open.map(({ page, kind }) => page ?? kind).join(' ');

function lay(...names: (keyof typeof pages)[]): void {
  navigateNamedRemoveUntil(names[0] as RouteName);
  for (const name of names.slice(1)) navigateNamed(name);
}

beforeEach(() => SettingsProvider.instance.setAppUser(new AppUser({ uid: 'sara' })));

test.each<[Screens, (keyof typeof pages)[], string]>([
  ['offers', ['/HomeScreen'], 'home offers'],
  ['offers', ['/HomeScreen', '/SpecialOffersScreen', '/OrderScreen', '/AccountScreen'], 'home offers'],
  ['account', ['/HomeScreen', '/account_screen', '/OrderScreen'], 'home account'],
  ['my_orders', ['/OrderScreen', '/AccountScreen'], 'orders'],
  ['home', ['/HomeScreen', '/OrderScreen', '/AccountScreen'], 'home'],
  ['home', ['/HomeScreen', '/HomeListScreen', '/OrderScreen'], 'home list'],
  ['home', ['/OrderScreen', '/AccountScreen'], 'home'],
])('opening the tab %s above %s leaves %s open', (tab, names, left) => {
  lay(...names);
  const before = stack.top;
  openTab(tab);
  expect(open()).toBe(left);
  expect(stack.top).not.toBe(before);
});

test('a notification opens a tab above a form, and the bottom bar asks before it closes a form in progress', async () => {
  lay('/HomeScreen', '/AccountScreen', '/OrderScreen');
  const fillIn = () => {
    navigateTo('form');
    stack.top?.becomeForm();
    return stack.top;
  };
  fillIn();
  followRoute('/account_screen');
  openTab('account');
  expect(open()).toBe('home account');

  lay('/HomeScreen', '/AccountScreen', '/OrderScreen');
  fillIn()?.touch();
  for (const _ of ['first', 'once more']) followRoute('/account_screen');
  expect(open()).toBe('home account orders form account');
  for (const [closes, left] of [
    [false, 'home account orders form account'],
    [true, 'home account'],
  ] as const) {
    const opening = openTab('account');
    expect(stack.top?.kind).toBe('dialog');
    stack.top?.close(closes);
    await opening;
    expect(open()).toBe(left);
  }
});

test('a guest who opens the orders tab is asked to sign in, and no screen closes', () => {
  SettingsProvider.instance.setAppUser(undefined);
  lay('/HomeScreen', '/AccountScreen');
  openTab('my_orders');
  expect(stack.open.map(({ kind }) => kind)).toEqual(['screen', 'screen', 'dialog']);
});

test.each([
  ['/SpecialScreen', 'home offers'],
  ['/OrderScreen', 'home orders'],
  ['/HomeScreen', 'home'],
  [undefined, 'home'],
])('leaving an order that was started from %s returns to %s', (route, left) => {
  lay('/HomeScreen', '/OrderScreen', '/order_details_screen');
  navigateTo('map');
  returnToTab(route);
  expect(open()).toBe(left);
});
