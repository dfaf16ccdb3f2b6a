import { makeAutoObservable } from 'mobx';
import type { Progress } from '#core/data/progress.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { KnownCategories } from '#core/repositories/KnownCategories.ts';
import { Reading } from '#core/widgets/Reading.ts';

export class NewCampaignEditScreenProvider {
  readonly categories = new Reading(() => KnownCategories.instance.read());
  /** A new one is edited itself; of one that is stored, a copy, until that is stored too. */
  readonly campaign: Campaign;
  /** Counts the steps that were edited: the record itself tells nobody that it has changed. */
  edits = 0;

  constructor(campaign: Campaign) {
    this.campaign = campaign.id ? campaign.copy() : campaign;
    makeAutoObservable(this, { categories: false, campaign: false }, { autoBind: true });
  }

  start(): void {
    void this.categories.start();
  }

  comeBack(): void {
    this.edits++;
  }

  store(progress: Progress): Promise<unknown> {
    return CampaignsRepo.instance.updateOldCampaign(this.campaign, progress);
  }
}
