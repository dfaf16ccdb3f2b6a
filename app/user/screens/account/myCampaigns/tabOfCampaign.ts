import type { Campaign } from '#core/models/Campaign.ts';

/** The tabs of a person's own advertisements, by the keys of their labels. */
export const campaignTabs = ['current', 'not updated', 'closed'] as const;
export type CampaignTab = (typeof campaignTabs)[number];

/** Where an advertisement lies. Its owner does not see one that was taken off the market for good, but one under review. */
export function tabOfCampaign({ isActive, status, needUpdate, campaignStatus }: Campaign): CampaignTab | undefined {
  if (!isActive && status !== 'pending' && campaignStatus === 'blocked') return undefined;
  const hasEnded = campaignStatus === 'suspended' || campaignStatus === 'completed';
  if (isActive || (status === 'pending' && !hasEnded)) return 'current';
  return needUpdate && !hasEnded ? 'not updated' : 'closed';
}
