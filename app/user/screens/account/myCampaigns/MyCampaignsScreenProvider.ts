import { makeAutoObservable, runInAction } from 'mobx';
import { AuthService } from '#core/data/AuthService.ts';
import type { Page } from '#core/data/Page.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { PagedList } from '#core/widgets/lists/PagedList.ts';
import type { Stored } from '#wire/values.ts';
import { type CampaignTab, campaignTabs, tabOfCampaign } from './tabOfCampaign.ts';

/** The signed-in user's own advertisements. Each tab is loaded when it is first shown. */
export class MyCampaignsScreenProvider {
  tab: CampaignTab = 'current';
  readonly lists: Record<CampaignTab, PagedList<Campaign>> = {
    current: createList('current'),
    'not updated': createList('not updated'),
    closed: createList('closed'),
  };
  isRefreshing = false;

  constructor() {
    makeAutoObservable(this, { lists: false }, { autoBind: true });
  }

  /** Called when the user returns to this screen, because they may have changed an advertisement in the meantime. */
  reload(): void {
    for (const tab of campaignTabs) if (this.lists[tab].loadedPageCount > 0) void this.lists[tab].reload();
  }

  showTab(index: number): void {
    this.tab = campaignTabs[index] ?? 'current';
  }

  /** Reloads all pages of the current tab that were loaded so far. Keeps the old items until the new ones arrive. */
  async refresh(): Promise<void> {
    this.isRefreshing = true;
    const isReloaded = await this.lists[this.tab].reload();
    runInAction(() => {
      this.isRefreshing = false;
    });
    if (!isReloaded)
      FeedbackService.instance.showErrorRawSnackBar({ title: 'something_wrong', description: 'something_wrong_msg' });
  }
}

const createList = (tab: CampaignTab) =>
  new PagedList<Campaign>(async (next) => {
    const page = await pageLoaders[tab](AuthService.instance.signedInUid(), next);
    return { ...page, items: page.items.filter((campaign) => tabOfCampaign(campaign) === tab) };
  });

/** The query for each tab. Its results can include advertisements of other tabs, which `createList` filters out. */
const pageLoaders: Record<CampaignTab, (uid: string, next: Stored[] | undefined) => Promise<Page<Campaign>>> = {
  async current(uid, next) {
    const { next: nextPageNumber, ...page } = await CampaignsRepo.instance.getPendingCampaigns(uid, {
      pageNumber: Number(next?.[0] ?? 0),
    });
    return { ...page, next: nextPageNumber === undefined ? undefined : [nextPageNumber] };
  },
  'not updated': (uid, next) =>
    CampaignsRepo.instance.getUserCampaigns(uid, { isActive: false, needUpdate: true, next }),
  closed: (uid, next) => CampaignsRepo.instance.getUserCampaigns(uid, { isActive: false, next }),
};
