// The four main screens, between which the bottom bar leads. Each lies on the stack once at most.

import { tr } from '../localization/tr.ts';
import { FeedbackService } from '../services/FeedbackService.tsx';
import type { Entry } from './Entry.ts';
import { isFirst, navigateNamed, navigateNamedRemoveUntil, returnTo, stack } from './navigation.ts';
import type { RouteName } from './routes.ts';

export const Screens = ['home', 'offers', 'my_orders', 'account'] as const;
export type Screens = (typeof Screens)[number];

/** How roads that begin at a tab remember it, to return there. */
export const tabRoutes = {
  home: '/HomeScreen',
  offers: '/SpecialScreen',
  my_orders: '/OrderScreen',
  account: '/AccountScreen',
} as const satisfies Record<Screens, RouteName>;

/** The names that a tab's screen is opened by; the bar opens the first. */
const openedBy: Record<Screens, [RouteName, ...RouteName[]]> = {
  home: ['/HomeScreen', '/HomeListScreen'],
  offers: ['/SpecialOffersScreen'],
  my_orders: ['/OrderScreen'],
  account: ['/AccountScreen', '/account_screen'],
};

/** The tab whose screen is opened by this name. */
export const tabOf = (name?: string) => Screens.find((tab) => openedBy[tab].some((known) => known === name));

const isTab = (tab: Screens) => (entry: Entry) => tabOf(entry.name) === tab;

/**
 * Back to the home screen; any other tab opens anew, and takes what lay above it before away. Whoever has come to the bar
 * by a notification may have left a form below, and is asked first.
 */
export async function openTab(tab: Screens): Promise<void> {
  if (closedBy(tab).some(isBegunForm) && !(await askToCloseForm())) return;
  if (tab === 'home') {
    goHome();
    return;
  }
  const replaced = closedBy(tab);
  navigateNamed(openedBy[tab][0]);
  stack.closeAll(replaced);
}

function closedBy(tab: Screens): Entry[] {
  if (tab === 'home') return stack.above(isTab('home'));
  const old = stack.open.find(isTab(tab));
  return old ? [old, ...stack.above((entry) => entry === old)] : [];
}

const isBegunForm = ({ kind, isBegunForm }: Entry) => kind === 'screen' && isBegunForm;

/** Whoever leaves what they have begun to fill in. */
export const askToCloseForm = () =>
  FeedbackService.instance.ask({
    title: tr('close_form'),
    desc: tr('close_form_message'),
    yes: tr('yes'),
    no: tr('no'),
  });

/** Leaves a road for the tab that it began at, by the name that the tab was remembered by; home without one. */
export function returnToTab(route?: string): void {
  const tab = Screens.find((name) => tabRoutes[name] === route) ?? 'home';
  if (tab === 'home') goHome();
  else navigateNamedRemoveUntil(openedBy[tab][0], (entry) => isFirst(entry) && !isTab(tab)(entry));
}

function goHome(): void {
  if (!returnTo(isTab('home'))) navigateNamedRemoveUntil('/HomeScreen');
}
