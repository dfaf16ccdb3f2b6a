import { makeAutoObservable, observableRef } from 'mobx';
import { ApiFunctions } from '#core/data/ApiFunctions.ts';
import { inPassing } from '#core/data/logFailure.ts';
import { tr } from '#core/localization/tr.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { save } from '#core/services/save.tsx';
import type { Timestamp } from '#wire/values.ts';
import type { CampaignDetailsScreenProvider } from '../CampaignDetailsScreenProvider.ts';

/** The page below, which follows what is stored. */
export type PageOfDays = Pick<CampaignDetailsScreenProvider, 'campaign' | 'viewer'>;

/** The reserved days of a campaign, to which its owner can add. */
export class ReservedDays {
  isEditing = false;
  added: readonly Timestamp[] = [];
  readonly #page: PageOfDays;

  constructor(page: PageOfDays) {
    this.#page = page;
    makeAutoObservable(this, { added: observableRef }, { autoBind: true });
  }

  get reserved(): readonly Timestamp[] {
    return this.#page.campaign?.rentDailyValues ?? [];
  }

  edit(): void {
    this.isEditing = true;
  }

  add(days: readonly Timestamp[]): void {
    this.added = days;
  }

  /** After a failure the new days are still marked. */
  async store(stored: () => void): Promise<void> {
    const { id = '', advertiserUID: userId = '', campaignNumber = '' } = this.#page.campaign ?? {};
    await save(() => CampaignsRepo.instance.addReservedDays(id, this.added), {
      saved: () => {
        const body = `${tr('campaign')} ${campaignNumber.replace('RL00', '#')}`;
        const notice = { userId, clientId: userId, title: tr('Booked successfully'), body };
        void inPassing(`campaigns/${id}`, ApiFunctions.instance.sendingNotification(notice));
        stored();
      },
    });
  }
}
