import { when } from 'mobx';
import { supportUid } from '#wire/supportUid.ts';
import { SettingsProvider } from '../services/SettingsProvider.ts';
import type { Entry } from './Entry.ts';
import { isFirst, navigateNamed, navigateNamedRemoveUntil, returnTo, stack } from './navigation.ts';
import { gates, type Parameters, readAddress } from './routes.ts';
import { tabOf } from './tabs.ts';

/** Once one of these lies on the stack, the gates of the start and the sign-in are passed. */
const isMainScreen = ({ name }: Entry) => tabOf(name) !== undefined || name === '/MyCampaignsScreen';

/** Blocked people get nowhere but to their chat with the support, and only once they have been told that they are blocked. */
function isAnswerToBlocked(address: string): boolean {
  const route = readAddress(address);
  return (
    route?.name === '/messages_screen' &&
    route.parameters.id?.includes(supportUid) === true &&
    SettingsProvider.instance.appUser?.isBlocked === true &&
    stack.open.some(({ kind, name }) => kind === 'dialog' || name === '/ContactUsScreen')
  );
}

let forget = () => {};

/**
 * Leads where somebody wants to get to from outside: by the address that the app was opened with, by a link or by a
 * notification. It waits until the app stands, and the newest one wins.
 */
export function openFromOutside(address: string): void {
  forget();
  forget = when(
    () => stack.screens.some(isMainScreen) || isAnswerToBlocked(address),
    () => {
      stack.headFor(undefined);
      followRoute(address);
    },
  );
}

/** As `openFromOutside`, for the address that the app was opened with: its start is under way, and runs only once. */
export function openFirstAddress(address: string): void {
  const route = readAddress(address);
  if (!route || !gates.has(route.name)) returnLater(address);
}

/**
 * Opens a screen in place of all others, for a guest who signs in, or does not want to. The advertisement or the advertiser
 * that they looked at opens again once the app stands.
 */
export function startOverAt(name: '/HomeScreen' | '/BlockedUserScreen'): void {
  const { address, destination } = stack;
  // The map that the guest came from goes on with what they looked for there.
  const isTheirs = (entry: Entry) => isFirst(entry) && entry.name === name && !entry.uid;
  if (!returnTo(isTheirs)) navigateNamedRemoveUntil(name);
  if (!destination && namesOne(address)) returnLater(address);
}

/** The browser shows the address until then: phones throw a page away while its person reads an SMS. */
function returnLater(address: string): void {
  stack.headFor(address);
  openFromOutside(address);
}

/** Whether the person looks at the page that an address names. */
export function isOnTop(address: string): boolean {
  const route = readAddress(address);
  const top = stack.screens.at(-1);
  const shown = readAddress(top?.options.address ?? '');
  return route !== undefined && route.name === top?.name && idIn(route.parameters) === idIn(shown?.parameters ?? {});
}

/** A page without an id can have something new to tell, though the person looks at it. */
export const isReadAlready = (address: string) => isOnTop(address) && namesOne(address);

const namesOne = (address: string) => idIn(readAddress(address)?.parameters ?? {}) !== undefined;
const idIn = ({ id, campaignId }: Parameters) => id ?? campaignId;

/**
 * Opens what an address names, in an app that stands, above whatever is there: a form may be half filled in. What it should
 * not name, what is none, and what the person looks at already opens nothing.
 */
export function followRoute(address: string): void {
  const [path, query] = address.split(/\?(.*)/s);
  const campaignId = path === '/' && new URLSearchParams(query).get('campaignId');
  const named = campaignId ? `/campaign_details_screen?${new URLSearchParams({ campaignId })}` : address;
  const route = readAddress(named);
  if (!route || isOnTop(named)) return;

  const { name, parameters } = route;
  if (gates.has(name)) navigateNamedRemoveUntil('/intro_screen');
  else navigateNamed(name, parameters);
}
