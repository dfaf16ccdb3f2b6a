// The four main screens, which the bottom bar switches between. Each is on the stack at most once.

import { tr } from '../localization/tr.ts';
import { FeedbackService } from '../services/FeedbackService.tsx';
import type { Entry } from './Entry.ts';
import { isBottomScreen, navigateNamed, navigateNamedRemoveUntil, returnTo, stack } from './navigation.ts';
import type { RouteName } from './routes.ts';

export const Screens = ['home', 'offers', 'my_orders', 'account'] as const;
export type Screens = (typeof Screens)[number];

/** The routes that can be passed to `returnToTab`. */
export const tabRoutes = {
  home: '/HomeScreen',
  offers: '/SpecialScreen',
  my_orders: '/OrderScreen',
  account: '/AccountScreen',
} as const satisfies Record<Screens, RouteName>;

/** The routes that open the screen of a tab. The bottom bar uses the first one. */
const routesByTab: Record<Screens, [RouteName, ...RouteName[]]> = {
  home: ['/HomeScreen', '/HomeListScreen'],
  offers: ['/SpecialOffersScreen'],
  my_orders: ['/OrderScreen'],
  account: ['/AccountScreen', '/account_screen'],
};

/** Returns the tab that a route opens, if any. */
export const tabOf = (name?: string) => Screens.find((tab) => routesByTab[tab].some((known) => known === name));

const isTab = (tab: Screens) => (entry: Entry) => tabOf(entry.name) === tab;

/** Switches to a tab. The home screen keeps its state. The screen of any other tab is created again. */
export async function openTab(tab: Screens): Promise<void> {
  // A notification can open a tab while the user fills in a form. If this would close the form, ask the user first.
  if (entriesClosedBy(tab).some(isUnsavedForm) && !(await askToCloseForm())) return;
  if (tab === 'home') {
    goHome();
    return;
  }
  const replaced = entriesClosedBy(tab);
  navigateNamed(routesByTab[tab][0]);
  stack.closeAll(replaced);
}

function entriesClosedBy(tab: Screens): Entry[] {
  if (tab === 'home') return stack.entriesAbove(isTab('home'));
  const old = stack.openEntries.find(isTab(tab));
  return old ? [old, ...stack.entriesAbove((entry) => entry === old)] : [];
}

const isUnsavedForm = ({ kind, hasUnsavedInput }: Entry) => kind === 'screen' && hasUnsavedInput;

/** Asks whether to close a form that the user has started to fill in. */
export const askToCloseForm = () =>
  FeedbackService.instance.confirm({
    title: tr('close_form'),
    desc: tr('close_form_message'),
    yes: tr('yes'),
    no: tr('no'),
  });

/** Closes the current screens and returns to a tab. `route` is one of the `tabRoutes`. Default: home. */
export function returnToTab(route?: string): void {
  const tab = Screens.find((name) => tabRoutes[name] === route) ?? 'home';
  if (tab === 'home') goHome();
  else navigateNamedRemoveUntil(routesByTab[tab][0], (entry) => isBottomScreen(entry) && !isTab(tab)(entry));
}

function goHome(): void {
  if (!returnTo(isTab('home'))) navigateNamedRemoveUntil('/HomeScreen');
}
