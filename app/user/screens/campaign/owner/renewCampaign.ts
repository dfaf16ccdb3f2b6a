import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { save } from '#core/services/save.tsx';
import { showQeshToast } from '#core/widgets/notices/showQeshToast.tsx';
import { Timestamp } from '#wire/values.ts';

/** Puts an expired advertisement back on the market with the current date, like a new one. */
export function renewCampaign(campaign: Campaign): Promise<boolean> {
  const now = Timestamp.now();
  const renewed = campaign.copy({
    dateTime: now,
    lastEditDateTime: now,
    needUpdate: false,
    isActive: true,
    // An expired advertisement can be renewed even if it was sold or deleted, so reset its status.
    campaignStatus: 'published',
  });
  const { updateCampaign, updateOldCampaign } = CampaignsRepo.instance;
  return save(() => (campaign.isNew ? updateCampaign(renewed) : updateOldCampaign(renewed)), {
    onSaved: () => showQeshToast(tr('campaign_renewed'), tr('campaign_renewed_message'), 'success'),
  });
}
