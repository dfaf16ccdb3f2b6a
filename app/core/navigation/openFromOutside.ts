import { when } from 'mobx';
import { navigateNamedRemoveUntil, openAddress, returnTo, stack } from './navigation.ts';
import type { RouteName } from './routes.ts';

/** Once one of these lies on the stack, the gates of the start and the sign-in are passed. */
const mainScreens = new Set<RouteName | undefined>([
  '/HomeScreen',
  '/HomeListScreen',
  '/SpecialOffersScreen',
  '/OrderScreen',
  '/AccountScreen',
  '/account_screen',
  '/MyCampaignsScreen',
]);

/** They come when it is their time. */
const gates = /^\/(intro_screen|BlockedUserScreen)\b/;

let forget = () => {};

/**
 * Leads where somebody wants to get to from outside: by the address that the app was opened with, by a link or by a
 * notification. It waits until the app stands, and the newest one wins.
 */
export function openFromOutside(address: string): void {
  forget();
  forget = when(
    () => stack.screens.some(({ name }) => mainScreens.has(name)),
    () => followRoute(address),
  );
}

/** Opens what an address names, in an app that stands. What it should not name, or what is none, opens nothing. */
export function followRoute(address: string): void {
  const [path = '', query] = address.split(/\?(.*)/s);
  const campaignId = new URLSearchParams(query).get('campaignId');
  if (path === '/HomeScreen') {
    if (!returnTo(({ name }) => name === path)) navigateNamedRemoveUntil(path);
  } else if (path === '/' && campaignId) {
    openAddress(`/campaign_details_screen?${new URLSearchParams({ campaignId })}`);
  } else if (!gates.test(path)) openAddress(address);
}
