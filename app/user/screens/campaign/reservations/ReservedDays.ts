import { makeAutoObservable, observableRef } from 'mobx';
import { ApiFunctions } from '#core/data/ApiFunctions.ts';
import { inPassing } from '#core/data/logFailure.ts';
import { tr } from '#core/localization/tr.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { save } from '#core/navigation/save.tsx';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import type { Timestamp } from '#wire/values.ts';

/** The reserved days of a campaign, to which its owner can add. */
export class ReservedDays {
  isEditing = false;
  added: readonly Timestamp[] = [];
  readonly #campaign: Campaign;

  constructor(campaign: Campaign) {
    this.#campaign = campaign;
    makeAutoObservable(this, { added: observableRef }, { autoBind: true });
  }

  get reserved(): readonly Timestamp[] {
    return this.#campaign.rentDailyValues ?? [];
  }

  get viewer(): 'owner' | 'visitor' | 'guest' {
    const { appUser } = SettingsProvider.instance;
    if (!appUser) return 'guest';
    return appUser.uid === this.#campaign.advertiserUID ? 'owner' : 'visitor';
  }

  edit(): void {
    this.isEditing = true;
  }

  add(days: readonly Timestamp[]): void {
    this.added = days;
  }

  /** After a failure the new days are still marked. */
  async store(stored: () => void): Promise<void> {
    const campaign = this.#campaign.copy({ rentDailyValues: [...this.reserved, ...this.added] });
    await save(() => CampaignsRepo.instance.updateCampaign(campaign), {
      saved: () => {
        const { id = '', advertiserUID: userId = '' } = campaign;
        const notice = { userId, clientId: userId, title: tr('Booked successfully') };
        void inPassing(`campaigns/${id}`, ApiFunctions.instance.sendingNotification(notice));
        stored();
      },
    });
  }
}
