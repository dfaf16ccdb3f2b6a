import type { Campaign } from '../../models/Campaign.ts';

/**
 * Removes duplicates. An advertisement can appear on two pages of a list if new ones are published while the user
 * scrolls.
 */
export function uniqueCampaigns(campaigns: readonly Campaign[]): Campaign[] {
  const seenIds = new Set<string | undefined>();
  return campaigns.filter(({ id }) => !seenIds.has(id) && seenIds.add(id));
}
