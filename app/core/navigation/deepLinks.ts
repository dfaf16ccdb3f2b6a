import { when } from 'mobx';
import { supportUid } from '#wire/supportUid.ts';
import { SettingsProvider } from '../services/SettingsProvider.ts';
import type { Entry } from './Entry.ts';
import { isBottomScreen, navigateNamed, navigateNamedRemoveUntil, returnTo, stack } from './navigation.ts';
import { type Parameters, parseAddress, startUpRoutes } from './routes.ts';
import { tabOf } from './tabs.ts';

/** Whether the entry is one of the app's main screens. They open only after start-up and sign-in. */
const isMainScreen = ({ name }: Entry) => tabOf(name) !== undefined || name === '/MyCampaignsScreen';

/**
 * Whether a blocked user can open this address now. Only the chat with support is allowed, and only once the dialog
 * about the block (or the contact page that replaces it) is open. Otherwise, the dialog would cover the chat.
 */
function isSupportChatOfBlockedUser(address: string): boolean {
  const route = parseAddress(address);
  return (
    route?.name === '/messages_screen' &&
    route.parameters.id?.includes(supportUid) === true &&
    SettingsProvider.instance.appUser?.isBlocked === true &&
    stack.openEntries.some(({ kind, name }) => kind === 'dialog' || name === '/ContactUsScreen')
  );
}

let cancelPending = () => {};

/**
 * Opens an address that comes from a link, a notification or the launch of the app. Waits until start-up and sign-in
 * are complete. For blocked users, opens only the chat with support. If this function is called again meanwhile, only
 * the latest address is opened.
 */
export function openDeepLink(address: string): void {
  cancelPending();
  cancelPending = when(
    () => stack.screens.some(isMainScreen) || isSupportChatOfBlockedUser(address),
    () => {
      stack.setPendingAddress(undefined);
      openAddress(address);
    },
  );
}

/**
 * Opens the address that the app was launched with, as soon as start-up and sign-in are complete. Ignores the addresses
 * of start-up screens, because the start-up decides by itself which screen the user sees.
 */
export function openLaunchAddress(address: string): void {
  const route = parseAddress(address);
  if (!route || !startUpRoutes.has(route.name)) openAfterSignIn(address);
}

/**
 * Opens the screen `name` after a guest has signed in or continued without an account. If the guest was viewing an
 * advertisement or advertiser, opens that page again on top.
 */
export function finishSignIn(name: '/HomeScreen' | '/BlockedUserScreen'): void {
  const { address, pendingAddress } = stack;
  // Return to the guest's home screen if it is still open, to keep the map's filters and position.
  const isGuestScreen = (entry: Entry) => isBottomScreen(entry) && entry.name === name && !entry.uid;
  if (!returnTo(isGuestScreen)) navigateNamedRemoveUntil(name);
  if (!pendingAddress && hasRecordId(address)) openAfterSignIn(address);
}

/**
 * Opens the address as soon as start-up and sign-in are complete. Until then, the address bar shows this address, so
 * that it is not lost if the browser discards the tab while the user reads the SMS with the sign-in code.
 */
function openAfterSignIn(address: string): void {
  stack.setPendingAddress(address);
  openDeepLink(address);
}

/**
 * Whether the top screen has this address. Compares only the route and the id of the record, because other parameters
 * do not change what the screen shows.
 */
export function isOnTop(address: string): boolean {
  const route = parseAddress(address);
  const top = stack.screens.at(-1);
  const shown = parseAddress(top?.options.address ?? '');
  return (
    route !== undefined &&
    route.name === top?.name &&
    recordIdOf(route.parameters) === recordIdOf(shown?.parameters ?? {})
  );
}

/**
 * Whether the user is already on the page that a notification links to. Always false for lists (addresses without an
 * id), because an open list may not contain the item of the notification yet.
 */
export const isAlreadyOpen = (address: string) => isOnTop(address) && hasRecordId(address);

const hasRecordId = (address: string) => recordIdOf(parseAddress(address)?.parameters ?? {}) !== undefined;
const recordIdOf = ({ id, campaignId }: Parameters) => id ?? campaignId;

/**
 * Opens the screen with this address. Must be called after start-up. The other screens stay open below, because they
 * may contain unsaved input. Does nothing if the address is invalid or its screen is already on top.
 */
export function openAddress(address: string): void {
  const [path, query] = address.split(/\?(.*)/s);
  const campaignId = path === '/' && new URLSearchParams(query).get('campaignId');
  const routeAddress = campaignId ? `/campaign_details_screen?${new URLSearchParams({ campaignId })}` : address;
  const route = parseAddress(routeAddress);
  if (!route || isOnTop(routeAddress)) return;

  const { name, parameters } = route;
  if (startUpRoutes.has(name)) navigateNamedRemoveUntil('/intro_screen');
  else navigateNamed(name, parameters);
}
