import { makeAutoObservable, observableRef } from 'mobx';
import type { Campaign } from '../../models/Campaign.ts';
import { preloadScreen } from '../../navigation/lazyScreen.tsx';
import { CategoryCache } from '../../repositories/CategoryCache.ts';
import { CampaignsRepo } from '../../repositories/campaigns/CampaignsRepo.ts';
import { SettingsProvider } from '../../services/SettingsProvider.ts';
import { campaignPicture } from './campaignPicture.ts';

/** State of one advertisement in a list. */
export class CampaignTileProvider {
  constructor(public campaign: Campaign) {
    makeAutoObservable(this, { campaign: observableRef }, { autoBind: true });
    // Load the code of the details screen before the photos of the list. Otherwise, on a slow connection, a tapped
    // advertisement would not open until all photos have loaded.
    void preloadScreen('/campaign_details_screen');
  }

  get isOwn(): boolean {
    const { appUser } = SettingsProvider.instance;
    return appUser !== undefined && appUser.uid === this.campaign.advertiserUID;
  }

  get canBeFavourite(): boolean {
    return SettingsProvider.instance.appUser !== undefined && !this.isOwn;
  }

  get picture(): string | undefined {
    return campaignPicture(this.campaign, SettingsProvider.instance.campaignDefaultImageUrl);
  }

  /**
   * Keeps `campaign` up to date until the returned function is called. Starts after a delay, so that tiles that are
   * only scrolled past send no requests.
   */
  subscribe(): () => void {
    let stop = () => {};
    const timer = setTimeout(() => {
      void CategoryCache.instance.preload();
      stop = CampaignsRepo.instance.getCampaignStream(this.campaign.id).subscribe(this.update);
    }, 300);
    return () => {
      clearTimeout(timer);
      stop();
    };
  }

  /** `campaign` is undefined if the advertisement was deleted. The advertisement then stays in the list unchanged. */
  private update(campaign: Campaign | undefined): void {
    if (campaign) this.campaign = campaign;
  }
}
