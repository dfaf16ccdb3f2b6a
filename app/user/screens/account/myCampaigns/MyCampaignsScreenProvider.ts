import { makeAutoObservable, runInAction } from 'mobx';
import { AuthService } from '#core/data/AuthService.ts';
import type { Page } from '#core/data/Page.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { PagedList } from '#core/widgets/lists/PagedList.ts';
import type { Stored } from '#wire/values.ts';
import { type CampaignTab, campaignTabs, tabOfCampaign } from './tabOfCampaign.ts';

/** A person's own advertisements. Each tab is read when it is first shown. */
export class MyCampaignsScreenProvider {
  tab: CampaignTab = 'current';
  readonly lists: Record<CampaignTab, PagedList<Campaign>> = {
    current: listOf('current'),
    'not updated': listOf('not updated'),
    closed: listOf('closed'),
  };
  isRefreshing = false;

  constructor() {
    makeAutoObservable(this, { lists: false }, { autoBind: true });
  }

  /** What was changed on an advertisement's page can have moved it to another tab. */
  comeBack(): void {
    for (const tab of campaignTabs) if (this.lists[tab].pagesRead > 0) void this.lists[tab].comeBack();
  }

  showTab(place: number): void {
    this.tab = campaignTabs[place] ?? 'current';
  }

  /** Reads the tab again, as far as the person has come in it. What stands there stays until that has worked. */
  async refresh(): Promise<void> {
    this.isRefreshing = true;
    const isRead = await this.lists[this.tab].comeBack();
    runInAction(() => {
      this.isRefreshing = false;
    });
    if (!isRead)
      FeedbackService.instance.showErrorRawSnackBar({ title: 'something_wrong', description: 'something_wrong_msg' });
  }
}

const listOf = (tab: CampaignTab) =>
  new PagedList<Campaign>(async (next) => {
    const page = await pages[tab](AuthService.instance.signedInUid(), next);
    return { ...page, items: page.items.filter((campaign) => tabOfCampaign(campaign) === tab) };
  });

/** Where the advertisements of a tab are found, among others. */
const pages: Record<CampaignTab, (uid: string, next: Stored[] | undefined) => Promise<Page<Campaign>>> = {
  async current(uid, next) {
    const { next: following, ...page } = await CampaignsRepo.instance.getPendingCampaigns(uid, {
      pageNumber: Number(next?.[0] ?? 0),
    });
    return { ...page, next: following === undefined ? undefined : [following] };
  },
  'not updated': (uid, next) =>
    CampaignsRepo.instance.getUserCampaigns(uid, { isActive: false, needUpdate: true, next }),
  closed: (uid, next) => CampaignsRepo.instance.getUserCampaigns(uid, { isActive: false, next }),
};
