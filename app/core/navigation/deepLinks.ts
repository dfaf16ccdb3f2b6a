import { when } from 'mobx';
import { supportUid } from '#wire/supportUid.ts';
import { SettingsProvider } from '../services/SettingsProvider.ts';
import type { Entry } from './Entry.ts';
import { isBottomScreen, navigateNamed, navigateNamedRemoveUntil, returnTo, stack } from './navigation.ts';
import { type Parameters, parseAddress, startUpRoutes } from './routes.ts';
import { tabOf } from './tabs.ts';

/** These screens are only on the stack after start-up and sign-in are complete. */
const isMainScreen = ({ name }: Entry) => tabOf(name) !== undefined || name === '/MyCampaignsScreen';

/** Blocked users can only open their chat with support, and only after a dialog has told them that they are blocked. */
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
 * Opens a deep link: the address that the app was launched with, a link or a notification. Waits until start-up and
 * sign-in are complete. Only the latest deep link is opened.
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
 * Opens the address that the app was launched with, after start-up. Ignores start-up routes, because start-up runs
 * anyway.
 */
export function openLaunchAddress(address: string): void {
  const route = parseAddress(address);
  if (!route || !startUpRoutes.has(route.name)) openAfterSignIn(address);
}

/**
 * Replaces all screens after a guest has signed in or has decided to continue without an account. The advertisement or
 * advertiser that they were viewing opens again above the new screen.
 */
export function finishSignIn(name: '/HomeScreen' | '/BlockedUserScreen'): void {
  const { address, pendingAddress } = stack;
  // Return to the guest's map if it is still open, because it holds their search.
  const isGuestScreen = (entry: Entry) => isBottomScreen(entry) && entry.name === name && !entry.uid;
  if (!returnTo(isGuestScreen)) navigateNamedRemoveUntil(name);
  if (!pendingAddress && hasRecordId(address)) openAfterSignIn(address);
}

/**
 * Opens the address once sign-in is complete. Until then the browser shows it, so that it survives a reload: mobile
 * browsers discard background tabs, for example while the user reads an SMS.
 */
function openAfterSignIn(address: string): void {
  stack.setPendingAddress(address);
  openDeepLink(address);
}

/** Whether the top screen is the one that the address names. */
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

/** Whether the user already sees what an address names. False for pages without an id: they may have new content. */
export const isAlreadyOpen = (address: string) => isOnTop(address) && hasRecordId(address);

const hasRecordId = (address: string) => recordIdOf(parseAddress(address)?.parameters ?? {}) !== undefined;
const recordIdOf = ({ id, campaignId }: Parameters) => id ?? campaignId;

/**
 * Opens the screen that an address names. To be called after start-up. The other screens stay open below, because one
 * of them may be a half-filled form. Does nothing when the address is invalid or cannot be opened from outside, or when
 * its screen is already on top.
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
