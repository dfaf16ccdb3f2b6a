import { beforeEach, expect, test } from 'vitest';
import { AppUser } from '../models/AppUser.ts';
import { SettingsProvider } from '../services/SettingsProvider.ts';
import { openAddress } from './deepLinks.ts';
import { navigateNamed, navigateNamedRemoveUntil, navigateTo, stack } from './navigation.ts';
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

const openPages = () => stack.openEntries.map(({ page, kind }) => page ?? kind).join(' ');

function openScreens(...names: (keyof typeof pages)[]): void {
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
  openScreens(...names);
  const before = stack.top;
  openTab(tab);
  expect(openPages()).toBe(left);
  expect(stack.top).not.toBe(before);
});

test('a notification opens a tab above a form, and the bottom bar asks before it closes a form in progress', async () => {
  openScreens('/HomeScreen', '/AccountScreen', '/OrderScreen');
  const openForm = () => {
    navigateTo('form');
    stack.top?.markAsForm();
    return stack.top;
  };
  openForm();
  openAddress('/account_screen');
  openTab('account');
  expect(openPages()).toBe('home account');

  openScreens('/HomeScreen', '/AccountScreen', '/OrderScreen');
  openForm()?.markTouched();
  for (const _ of ['first', 'once more']) openAddress('/account_screen');
  expect(openPages()).toBe('home account orders form account');
  for (const [closes, left] of [
    [false, 'home account orders form account'],
    [true, 'home account'],
  ] as const) {
    const opening = openTab('account');
    expect(stack.top?.kind).toBe('dialog');
    stack.top?.close(closes);
    await opening;
    expect(openPages()).toBe(left);
  }
});

test('a guest who opens the orders tab is asked to sign in, and no screen closes', () => {
  SettingsProvider.instance.setAppUser(undefined);
  openScreens('/HomeScreen', '/AccountScreen');
  openTab('my_orders');
  expect(stack.openEntries.map(({ kind }) => kind)).toEqual(['screen', 'screen', 'dialog']);
});

test.each([
  ['/SpecialScreen', 'home offers'],
  ['/OrderScreen', 'home orders'],
  ['/HomeScreen', 'home'],
  [undefined, 'home'],
])('leaving an order that was started from %s returns to %s', (route, left) => {
  openScreens('/HomeScreen', '/OrderScreen', '/order_details_screen');
  navigateTo('map');
  returnToTab(route);
  expect(openPages()).toBe(left);
});
