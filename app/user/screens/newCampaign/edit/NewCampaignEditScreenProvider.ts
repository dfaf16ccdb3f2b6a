import { makeAutoObservable } from 'mobx';
import type { Campaign } from '#core/models/Campaign.ts';
import { save } from '#core/navigation/save.tsx';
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

  get isStored(): boolean {
    return this.campaign.id !== undefined;
  }

  comeBack(): void {
    this.edits++;
  }

  /** After a failure everything that was edited is still there. */
  async save(saved: (campaign: Campaign) => unknown): Promise<void> {
    await save((progress) => CampaignsRepo.instance.updateOldCampaign(this.campaign, progress), {
      saved: () => saved(this.campaign),
    });
  }
}
