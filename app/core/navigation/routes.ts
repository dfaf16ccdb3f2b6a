import type { ReactNode } from 'react';

/** Screens with an address. Links, notifications and page reloads can open them. */
const addressableRoutes = [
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
 * Screens without an address, which can only be opened from within the app. Routes in `InitialDataByRoute` are not
 * listed here, because `RouteName` includes them anyway.
 */
type InternalRouteName =
  | '/AuthScreen'
  | '/TermsConditionsScreen'
  | '/AdsPricesScreen'
  | '/NotificationsScreen'
  | '/ConversationsScreen'
  | '/FollowersScreen'
  | '/QeshBlogScreen'
  | '/SpecialOffersScreen';

export type RouteName = (typeof addressableRoutes)[number] | InternalRouteName | keyof InitialDataByRoute;

/** Links to these routes run the start-up again, because only the start-up knows which screen the user may see. */
export const startUpRoutes = new Set<RouteName>(['/intro_screen', '/BlockedUserScreen']);

const routesRequiringAccount = new Set<RouteName>([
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

/**
 * Whether a screen needs an account. All forms do, because they are submitted in the user's name. Their route names
 * begin with "New" or "Edit".
 */
export const requiresAccount = (name: RouteName) => routesRequiringAccount.has(name) || /^\/(New|Edit)[A-Z]/.test(name);

export type Parameters = Readonly<Record<string, string>>;

/**
 * Data that callers can pass to a screen, by route name. Usually this is a record that the screen would otherwise have
 * to load. Each type is declared next to the function that opens the screen, such as `openCampaign`.
 */
// biome-ignore lint/suspicious/noEmptyInterface: other modules extend it by declaration merging
export interface InitialDataByRoute {}
export type InitialData<Name extends RouteName> =
  (Name extends keyof InitialDataByRoute ? InitialDataByRoute[Name] : never) | undefined;

/** Creates the screen of a route. `initialData` is undefined when the screen is opened by its address. */
export type BuildScreen<Name extends RouteName> = (
  parameters: Parameters,
  initialData?: InitialData<Name>,
) => ReactNode;

const buildersByName = new Map<string, BuildScreen<never>>();

export function registerRoutes(table: { [Name in RouteName]?: BuildScreen<Name> }): void {
  for (const [name, build] of Object.entries(table)) buildersByName.set(name, build);
}

export function buildScreen<Name extends RouteName>(
  name: Name,
  parameters: Parameters,
  initialData?: InitialData<Name>,
): ReactNode {
  const build = buildersByName.get(name) as BuildScreen<Name> | undefined;
  if (!build) throw new Error(`No screen is registered for ${name}`);
  return build(parameters, initialData);
}

/**
 * Returns the address that the browser shows for a screen. Undefined for start-up routes and for screens without an
 * address.
 */
export function addressOf(name: RouteName, parameters: Parameters): string | undefined {
  if (startUpRoutes.has(name) || !addressableRoutes.some((known) => known === name)) return undefined;
  const query = new URLSearchParams(parameters).toString();
  return query ? `${name}?${query}` : name;
}

/** Whether an id is safe in a document path. An id with a slash or ".." could lead to another document. */
const isPathSegment = (id: string) => /^[^/\\\p{Cc}]+$/u.test(id) && id !== '.' && id !== '..';

/** Parses an address from outside the app. Undefined when it names no registered screen or contains an invalid id. */
export function parseAddress(address: string): { name: RouteName; parameters: Parameters } | undefined {
  const [path, query] = address.split(/\?(.*)/s);
  const name = addressableRoutes.find((known) => known === path);
  if (!name || !buildersByName.has(name)) return undefined;
  // Remove `message_sender`, which only older versions of the app need. It contains names and phone numbers, which must
  // not appear in the browser's address.
  const { message_sender, ...parameters } = Object.fromEntries(new URLSearchParams(query));
  const ids = Object.keys(parameters).filter((key) => /id$/i.test(key));
  return ids.every((key) => isPathSegment(parameters[key] ?? '')) ? { name, parameters } : undefined;
}
