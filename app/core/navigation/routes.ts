import type { ReactNode } from 'react';

/** The screens that messages, notifications and links open too, or a page that is loaded anew. */
const routeNames = [
  '/messages_screen',
  '/campaign_details_screen',
  '/intro_screen',
  '/order_details_screen',
  '/account_screen',
  '/advertiser_details_screen',
  '/nearest_offer_screen',
  '/HomeScreen',
  '/SpecialScreen',
  '/BlockedUserScreen',
  '/OrderScreen',
  '/AccountScreen',
  '/HomeListScreen',
  '/my_client_details_screen',
  '/MyCampaignsScreen',
  '/FinancialMovementScreen',
  '/NewCampaignTermsScreen',
] as const;

/**
 * The screens that only code of the app opens by name, because it does not know them. They have no address. Whatever is given
 * something need not stand here, too.
 */
type InnerRouteName =
  | '/AuthScreen'
  | '/ContactUsScreen'
  | '/TermsConditionsScreen'
  | '/AdsPricesScreen'
  | '/NotificationsScreen'
  | '/ConversationsScreen'
  | '/FollowersScreen'
  | '/QeshBlogScreen'
  | '/SpecialOffersScreen';

export type RouteName = (typeof routeNames)[number] | InnerRouteName | keyof GivenTo;

/** Both lead to the start, which lets everybody through to the one screen that fits them. */
export const gates = new Set<RouteName>(['/intro_screen', '/BlockedUserScreen']);

/** What only somebody with an account can open. */
const personal = new Set<RouteName>([
  '/messages_screen',
  '/order_details_screen',
  '/nearest_offer_screen',
  '/OrderScreen',
  '/MyCampaignsScreen',
  '/FinancialMovementScreen',
  '/my_client_details_screen',
  '/NotificationsScreen',
  '/ConversationsScreen',
  '/FollowersScreen',
]);

/** So is every form, since it is sent in somebody's name. */
export const isPersonal = (name: RouteName) => personal.has(name) || /^\/(New|Edit)[A-Z]/.test(name);

export type Parameters = Readonly<Record<string, string>>;

/**
 * What a screen gets beside its parameters from openers who have it at hand: mostly the record that it would otherwise
 * read by its id. The screen's opener, such as `openCampaign`, adds the type here.
 */
// biome-ignore lint/suspicious/noEmptyInterface: it grows with the openers
export interface GivenTo {}
export type Given<Name extends RouteName> = (Name extends keyof GivenTo ? GivenTo[Name] : never) | undefined;

/** Makes a route's screen. Opened by its address, it is given the parameters alone. */
export type BuildScreen<Name extends RouteName> = (parameters: Parameters, given?: Given<Name>) => ReactNode;

const screens = new Map<string, BuildScreen<never>>();

export function registerRoutes(table: { [Name in RouteName]?: BuildScreen<Name> }): void {
  for (const [name, build] of Object.entries(table)) screens.set(name, build);
}

export function buildScreen<Name extends RouteName>(
  name: Name,
  parameters: Parameters,
  given?: Given<Name>,
): ReactNode {
  const build = screens.get(name) as BuildScreen<Name> | undefined;
  if (!build) throw new Error(`No screen is registered for ${name}`);
  return build(parameters, given);
}

/** What the browser shows for a screen; nothing for one that only the app itself opens, or that people pass on their way. */
export function addressOf(name: RouteName, parameters: Parameters): string | undefined {
  if (gates.has(name) || !routeNames.some((known) => known === name)) return undefined;
  const query = new URLSearchParams(parameters).toString();
  return query ? `${name}?${query}` : name;
}

/** An id becomes a piece of a document's path, so it must not lead to another one. */
const isPathPiece = (id: string) => /^[^/\\\p{Cc}]+$/u.test(id) && id !== '.' && id !== '..';

/** Reads an address from outside. Whatever is no registered screen's, or carries an id that is none, leads nowhere. */
export function readAddress(address: string): { name: RouteName; parameters: Parameters } | undefined {
  const [path, query] = address.split(/\?(.*)/s);
  const name = routeNames.find((known) => known === path);
  if (!name || !screens.has(name)) return undefined;
  // Older apps need it. A chat's id tells who is in it, and an address shall not show other names, or phone numbers.
  const { message_sender, ...parameters } = Object.fromEntries(new URLSearchParams(query));
  const ids = Object.keys(parameters).filter((key) => /id$/i.test(key));
  return ids.every((key) => isPathPiece(parameters[key] ?? '')) ? { name, parameters } : undefined;
}
