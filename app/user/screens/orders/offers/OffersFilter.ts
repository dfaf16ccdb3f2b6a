import { makeAutoObservable } from 'mobx';
import type { AppProviderUser } from '#core/models/AppProviderUser.ts';

export interface OffersChoice {
  group: 'rating' | 'price' | 'accountType' | 'proximity';
  /** Index of the tapped button within its group. 0 means "all offers" or, in the group `rating`, one star. */
  index: number;
}

type SortKey = 'offerPrice' | 'distance';

/** Sorts and filters the list of offers. Users select one option at a time, which takes effect on `apply()`. */
export class OffersFilter {
  selectedChoice: OffersChoice | undefined;
  appliedChoice: OffersChoice | undefined;
  private sortKey: SortKey | undefined;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  selectChoice(choice: OffersChoice): void {
    this.selectedChoice = choice;
  }

  apply(): void {
    this.appliedChoice = this.selectedChoice;
    this.sortKey = (this.appliedChoice && sortKeyOf(this.appliedChoice)) ?? this.sortKey;
  }

  /** Removes the filter, but keeps the sort order. */
  clear(): void {
    this.selectedChoice = undefined;
    this.appliedChoice = undefined;
  }

  filterAndSort(providers: readonly AppProviderUser[]): AppProviderUser[] {
    const sorted = sortedBy(this.sortKey, providers);
    return this.appliedChoice ? applyChoice(this.appliedChoice, sorted) : sorted;
  }
}

/** Returns the field by which a choice sorts the offers. Undefined if it only filters them or means "all offers". */
function sortKeyOf({ group, index }: OffersChoice): SortKey | undefined {
  if (index === 0) return undefined;
  return group === 'price' ? 'offerPrice' : group === 'proximity' ? 'distance' : undefined;
}

/** Sorts in ascending order. Providers without a value come last. */
export function sortedBy(key: SortKey | undefined, providers: readonly AppProviderUser[]): AppProviderUser[] {
  const rank = (provider: AppProviderUser) => (key && provider[key]) ?? Number.MAX_VALUE;
  return providers.toSorted((one, other) => rank(one) - rank(other));
}

/** Expects providers that are already sorted by `sortKeyOf(choice)`, in ascending order. */
function applyChoice({ group, index }: OffersChoice, providers: readonly AppProviderUser[]): AppProviderUser[] {
  if (group === 'rating') return ratedAtLeast(index + 1, providers);
  if (index === 0) return [...providers];
  const isFirstOption = index === 1;
  if (group === 'accountType')
    return providers.filter(({ isProviderVerified }) => isProviderVerified === isFirstOption);
  if (isFirstOption) return [...providers];
  return group === 'price' ? providers.toReversed() : farthestFirst(providers);
}

/** Reverses a list that starts with the nearest provider. Providers whose distance is unknown stay at the end. */
const farthestFirst = (providers: readonly AppProviderUser[]) => [
  ...providers.filter(({ distance }) => distance !== undefined).reverse(),
  ...providers.filter(({ distance }) => distance === undefined),
];

/** Returns the providers with at least this many stars, sorted by rating in ascending order. */
const ratedAtLeast = (stars: number, providers: readonly AppProviderUser[]) =>
  providers
    .filter(({ ratingAsProvider = 0 }) => ratingAsProvider >= stars)
    .sort((one, other) => (one.ratingAsProvider ?? 0) - (other.ratingAsProvider ?? 0));
