import { when } from 'mobx';
import type { Entry } from './Entry.ts';
import { navigateNamed, navigateNamedRemoveUntil, returnTo, stack } from './navigation.ts';
import { type Parameters, type RouteName, readAddress } from './routes.ts';
import { openTab, tabOf } from './tabs.ts';

/** Once one of these lies on the stack, the gates of the start and the sign-in are passed. */
const isMainScreen = ({ name }: Entry) => tabOf(name) !== undefined || name === '/MyCampaignsScreen';

/** Both lead to the start, which lets everybody through to the one screen that fits them. */
const gates = new Set<RouteName>(['/intro_screen', '/BlockedUserScreen']);

let forget = () => {};

/**
 * Leads where somebody wants to get to from outside: by the address that the app was opened with, by a link or by a
 * notification. It waits until the app stands, and the newest one wins.
 */
export function openFromOutside(address: string): void {
  forget();
  forget = when(
    () => stack.screens.some(isMainScreen),
    () => followRoute(address),
  );
}

/** As `openFromOutside`, for the address that the app was opened with: its start is under way, and runs only once. */
export function openFirstAddress(address: string): void {
  const route = readAddress(address);
  if (route && gates.has(route.name)) return;
  openFromOutside(address);
}

/** Whether the person looks at the page that an address names. */
export function isOnTop(address: string): boolean {
  const route = readAddress(address);
  const top = readAddress(stack.screens.at(-1)?.options.address ?? '');
  return route !== undefined && route.name === top?.name && idIn(route.parameters) === idIn(top.parameters);
}

const idIn = ({ id, campaignId }: Parameters) => id ?? campaignId;

/**
 * Opens what an address names, in an app that stands. What it should not name, what is none, and what the person looks
 * at already opens nothing.
 */
export function followRoute(address: string): void {
  const [path, query] = address.split(/\?(.*)/s);
  const campaignId = path === '/' && new URLSearchParams(query).get('campaignId');
  const named = campaignId ? `/campaign_details_screen?${new URLSearchParams({ campaignId })}` : address;
  const route = readAddress(named);
  if (!route || isOnTop(named)) return;

  const { name, parameters } = route;
  const tab = tabOf(name);
  if (tab === 'home' && returnTo((entry) => entry.name === name)) return;
  if (gates.has(name)) navigateNamedRemoveUntil('/intro_screen');
  else if (name === '/HomeScreen') navigateNamedRemoveUntil(name);
  else if (tab && tab !== 'home') openTab(tab);
  else navigateNamed(name, parameters);
}
