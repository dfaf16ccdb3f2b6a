import type { Campaign } from '../../models/Campaign.ts';

/** Whatever is published while somebody scrolls can bring a campaign onto two pages. */
export function onceEach(campaigns: readonly Campaign[]): Campaign[] {
  const ids = new Set<string | undefined>();
  return campaigns.filter(({ id }) => !ids.has(id) && ids.add(id));
}
