import type { Campaign } from '#core/models/Campaign.ts';

/** Who is viewing an advertisement: its advertiser, another signed-in user, or a guest. */
export type Viewer = 'owner' | 'visitor' | 'guest';

/** Returns which parts of an advertisement's page the viewer can see. */
export function visibleParts(campaign: Campaign, viewer: Viewer) {
  const { isActive = false, campaignStatus, campaignType, isPaymentPending = false, state } = campaign;
  const { verifiedBuildingInstrumentNumber: deed, hasVerifiedDeed } = campaign;
  const isOwner = viewer === 'owner';
  const canManage = isOwner && isActive && campaignStatus !== 'completed';
  return {
    share: isActive,
    favourite: viewer === 'visitor',
    report: viewer === 'visitor',
    call: viewer !== 'owner',

    complete: canManage,
    edit: canManage && campaignStatus === 'published',
    delete: canManage,
    verify: canManage && !deed,
    /** Verification was requested and is still pending. */
    isVerifying: canManage && Boolean(deed) && !hasVerifiedDeed,
    feature: canManage && campaignType !== 'special',
    /** If true, the `feature` button says that the request is under review. */
    isFeaturing: isOwner && isPaymentPending,
    market: isOwner && isActive,
    renew: isOwner && state === 'expired',
  };
}

export type VisibleParts = ReturnType<typeof visibleParts>;

/** What happens when the advertiser taps a button. The keys are the parts of the page that contain the buttons. */
export type OwnerActions = Partial<Record<keyof VisibleParts, () => unknown>>;
