import type { Campaign } from '#core/models/Campaign.ts';

/** Whoever looks at a campaign: its advertiser, somebody else with an account, or anybody. */
export type Viewer = 'owner' | 'visitor' | 'guest';

/** What of a campaign's page is there for whom. */
export function visibleParts(campaign: Campaign, viewer: Viewer) {
  const { isActive = false, campaignStatus, campaignType, needUpdate = false } = campaign;
  const { verifiedBuildingInstrumentNumber: deed, hasVerifiedDeed } = campaign;
  const isOwn = viewer === 'owner';
  const isOnMarket = isOwn && isActive && campaignStatus !== 'completed';
  return {
    share: isActive,
    favourite: viewer === 'visitor',
    report: viewer === 'visitor',
    call: viewer !== 'owner',

    complete: isOnMarket,
    edit: isOnMarket && campaignStatus === 'published',
    delete: isOnMarket,
    verify: isOnMarket && !deed,
    /** It was asked for, and nobody has looked at it yet. */
    isVerifying: isOnMarket && Boolean(deed) && !hasVerifiedDeed,
    feature: isOnMarket && campaignType !== 'special',
    market: isOwn && isActive,
    renew: isOwn && !isActive && needUpdate && campaignStatus !== 'blocked',
  };
}

export type VisibleParts = ReturnType<typeof visibleParts>;
