import { makeAutoObservable, observableRef } from 'mobx';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { save } from '#core/services/save.tsx';
import type { Timestamp } from '#wire/values.ts';
import type { CampaignDetailsScreenProvider } from '../CampaignDetailsScreenProvider.ts';
import { notifyAdvertiser } from '../notifyAdvertiser.ts';

/** The part of the page's state that the calendar needs. Updated live. */
export type CampaignPageState = Pick<CampaignDetailsScreenProvider, 'campaign' | 'viewer'>;

/** State of the calendar: the reserved days of a property, and the days that the advertiser is adding. */
export class ReservedDays {
  isEditing = false;
  added: readonly Timestamp[] = [];
  readonly #page: CampaignPageState;

  constructor(page: CampaignPageState) {
    this.#page = page;
    makeAutoObservable(this, { added: observableRef }, { autoBind: true });
  }

  get reserved(): readonly Timestamp[] {
    return this.#page.campaign?.rentDailyValues ?? [];
  }

  edit(): void {
    this.isEditing = true;
  }

  setAddedDays(days: readonly Timestamp[]): void {
    this.added = days;
  }

  /** Stores the added days. If this fails, they remain selected. */
  async store(onStored: () => void): Promise<void> {
    const { campaign } = this.#page;
    if (!campaign) return;
    await save(() => CampaignsRepo.instance.addReservedDays(campaign.id ?? '', this.added), {
      onSaved: () => {
        notifyAdvertiser(campaign, 'Booked successfully');
        onStored();
      },
    });
  }
}
