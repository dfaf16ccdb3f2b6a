import { AuthService } from '#core/data/AuthService.ts';
import { Campaign } from '#core/models/Campaign.ts';
import { Commission } from '#core/models/Commission.ts';
import { Pages } from '#core/models/Pages.ts';
import type { Opened } from '#core/navigation/Entry.ts';
import { stack } from '#core/navigation/navigation.ts';
import { keepTyped } from '#core/widgets/keepTyped.ts';

interface BegunCampaign {
  campaign: Campaign;
  /** Whether there is something to lose. */
  isBegun: () => boolean;
  /** This person had begun it on a page that is gone. */
  isFound: boolean;
}

/** The advertisement that is written as long as the first screen of its road is open. */
export function beginCampaign(road: Pick<Opened, 'isOpen'>): BegunCampaign {
  const campaign = new Campaign({ advertiserUID: AuthService.instance.signedInUid() });
  // Before a place was chosen there is little to lose. Once it is stored, it has an id.
  const isBegun = () => Boolean(road.isOpen && campaign.locationPoint && !campaign.id);
  // What its category brings along consists of records, which are kept as they are stored.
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
  // Another can lie below, which somebody has left by a notification.
  const about = `advertisement ${stack.screens.filter(({ name }) => name === '/NewCampaignTermsScreen').length}`;
  keepTyped(`category of ${about}`, ofCategory, isBegun);
  return { campaign, isBegun, isFound: keepTyped(about, campaign, isBegun) };
}
