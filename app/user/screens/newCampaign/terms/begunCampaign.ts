import { AuthService } from '#core/data/AuthService.ts';
import { Campaign } from '#core/models/Campaign.ts';
import { Commission } from '#core/models/Commission.ts';
import { Pages } from '#core/models/Pages.ts';
import type { Opened } from '#core/navigation/Entry.ts';
import { stack } from '#core/navigation/navigation.ts';
import { keepTyped } from '#core/widgets/keepTyped.ts';

interface BegunCampaign {
  campaign: Campaign;
  /** Whether the campaign has unsaved data worth keeping. */
  isBegun: () => boolean;
  /** Whether the data was restored after the browser discarded the page. */
  isFound: boolean;
}

/** Creates a campaign. Its data survives page reloads while `road`, the first screen of the flow, is open. */
export function beginCampaign(road: Pick<Opened, 'isOpen'>): BegunCampaign {
  const campaign = new Campaign({ advertiserUID: AuthService.instance.signedInUid() });
  // Before the location is chosen, there is little to lose. A stored campaign has an id.
  const isBegun = () => Boolean(road.isOpen && campaign.locationPoint && !campaign.id);
  // `keepTyped` only keeps plain values, so convert the records of the category to and from their stored form.
  const ofCategory = {
    get pages() {
      return campaign.pages.map((page) => page.toMap());
    },
    set pages(stored) {
      campaign.pages = stored.map((page) => Pages.fromMap(page));
    },
    get commissions() {
      return campaign.commissions.map((commission) => commission.toMap());
    },
    set commissions(stored) {
      campaign.commissions = stored.map((commission) => Commission.fromMap(commission));
    },
  };
  // Another new campaign may be open below this one, if the user left it through a notification.
  const about = `advertisement ${stack.screens.filter(({ name }) => name === '/NewCampaignTermsScreen').length}`;
  keepTyped(`category of ${about}`, ofCategory, isBegun);
  return { campaign, isBegun, isFound: keepTyped(about, campaign, isBegun) };
}
