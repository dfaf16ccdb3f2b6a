import { makeAutoObservable, observableRef } from 'mobx';
import type { Campaign } from '../../models/Campaign.ts';
import { prepareScreen } from '../../navigation/lazyScreen.tsx';
import { CampaignsRepo } from '../../repositories/campaigns/CampaignsRepo.ts';
import { KnownCategories } from '../../repositories/KnownCategories.ts';
import { SettingsProvider } from '../../services/SettingsProvider.ts';
import { campaignPicture } from './campaignPicture.ts';

/** One campaign of a list, as it is now. */
export class CampaignTileProvider {
  constructor(public campaign: Campaign) {
    makeAutoObservable(this, { campaign: observableRef }, { autoBind: true });
    // Asked for before the photos of the list: on a weak line a tap would wait behind them all.
    void prepareScreen('/campaign_details_screen');
  }

  get isOwn(): boolean {
    const { appUser } = SettingsProvider.instance;
    return appUser !== undefined && appUser.uid === this.campaign.advertiserUID;
  }

  get canBeFavourite(): boolean {
    return SettingsProvider.instance.appUser !== undefined && !this.isOwn;
  }

  /** Absent when it has none of its own. */
  get picture(): string | undefined {
    return campaignPicture(this.campaign, SettingsProvider.instance.campaignDefaultImageUrl);
  }

  /** Keeps it current until the answer is called. One that only rushes past asks for nothing. */
  follow(): () => void {
    let stop = () => {};
    const timer = setTimeout(() => {
      void KnownCategories.instance.prepare();
      stop = CampaignsRepo.instance.getCampaignStream(this.campaign.id).listen(this.update);
    }, 300);
    return () => {
      clearTimeout(timer);
      stop();
    };
  }

  /** A deleted one stays as it was. */
  private update(campaign: Campaign | undefined): void {
    if (campaign) this.campaign = campaign;
  }
}
