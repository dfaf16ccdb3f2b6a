import { AuthService } from '#core/data/AuthService.ts';
import { Campaign } from '#core/models/Campaign.ts';
import { Commission } from '#core/models/Commission.ts';
import { Pages } from '#core/models/Pages.ts';
import type { EntryHandle } from '#core/navigation/Entry.ts';
import { stack } from '#core/navigation/navigation.ts';
import { persistFormInput } from '#core/widgets/persistFormInput.ts';

interface NewCampaign {
  campaign: Campaign;
  /** Whether the advertisement has unsaved data worth keeping. */
  hasUnsavedInput: () => boolean;
  /** Whether the data was restored after the browser had discarded the tab. */
  isRestored: boolean;
}

/**
 * Creates an advertisement. Its data survives page reloads while `firstScreen`, the first screen of the flow, is open.
 */
export function createCampaign(firstScreen: Pick<EntryHandle, 'isOpen'>): NewCampaign {
  const campaign = new Campaign({ advertiserUID: AuthService.instance.signedInUid() });
  // Without a location, there is hardly any input yet. With an `id`, the advertisement is already stored.
  const hasUnsavedInput = () => Boolean(firstScreen.isOpen && campaign.locationPoint && !campaign.id);
  // `persistFormInput` can't store model objects such as `Pages`, so convert them to plain objects and back.
  const categoryData = {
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
  // The user may start a second advertisement while the first one is still open, so each needs its own key.
  const storageKey = `advertisement ${stack.screens.filter(({ name }) => name === '/NewCampaignTermsScreen').length}`;
  persistFormInput(`category of ${storageKey}`, categoryData, hasUnsavedInput);
  return { campaign, hasUnsavedInput, isRestored: persistFormInput(storageKey, campaign, hasUnsavedInput) };
}
