import { makeAutoObservable } from 'mobx';
import type { OnProgress } from '#core/data/progress.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { CategoryCache } from '#core/repositories/CategoryCache.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { AsyncData } from '#core/widgets/AsyncData.ts';

export class NewCampaignEditScreenProvider {
  readonly categories = new AsyncData(() => CategoryCache.instance.load());
  /** A copy if the advertisement is already stored, so that unsaved changes do not appear on other screens. */
  readonly campaign: Campaign;
  /** Incremented after each edit to re-render the list, because `Campaign` is not observable. */
  edits = 0;

  constructor(campaign: Campaign) {
    this.campaign = campaign.id ? campaign.copy() : campaign;
    makeAutoObservable(this, { categories: false, campaign: false }, { autoBind: true });
  }

  start(): void {
    void this.categories.start();
  }

  reload(): void {
    this.edits++;
  }

  store(progress: OnProgress): Promise<unknown> {
    return CampaignsRepo.instance.updateOldCampaign(this.campaign, progress);
  }
}
