// How the offers on an order can be sorted and narrowed down: by one thing at a time.

import type { AppProviderUser } from '#core/models/AppProviderUser.ts';

export interface OffersChoice {
  group: 'rating' | 'price' | 'accountType' | 'proximity';
  /** The place of the button that was tapped. */
  index: number;
}

export type SortKey = 'offerPrice' | 'distance';

/** What the list is sorted by from this choice on, also once the choice is cleared. */
export function sortKeyOf({ group, index }: OffersChoice): SortKey | undefined {
  if (index === 0) return undefined;
  return group === 'price' ? 'offerPrice' : group === 'proximity' ? 'distance' : undefined;
}

/** The lowest first. Who says nothing comes last. */
export function sortedBy(key: SortKey | undefined, providers: readonly AppProviderUser[]): AppProviderUser[] {
  const rank = (provider: AppProviderUser) => (key && provider[key]) ?? Number.MAX_VALUE;
  return providers.toSorted((one, other) => rank(one) - rank(other));
}

export function applyChoice(choice: OffersChoice, providers: readonly AppProviderUser[]): AppProviderUser[] {
  const { group, index } = choice;
  if (group === 'rating') return ratedAtLeast(index + 1, providers);
  if (index === 0) return [...providers];
  if (group === 'accountType')
    return providers.filter(({ isProviderVerified }) => isProviderVerified === (index === 1));
  if (index === 1) return [...providers];
  const placeless = group === 'proximity' ? providers.filter(({ distance }) => distance === undefined) : [];
  return [...providers.filter((provider) => !placeless.includes(provider)).reverse(), ...placeless];
}

/** The weakest first. */
const ratedAtLeast = (stars: number, providers: readonly AppProviderUser[]) =>
  providers
    .filter(({ ratingAsProvider = 0 }) => ratingAsProvider >= stars)
    .sort((one, other) => (one.ratingAsProvider ?? 0) - (other.ratingAsProvider ?? 0));
