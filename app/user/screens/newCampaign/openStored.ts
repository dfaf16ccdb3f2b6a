// What an advertiser can do with an advertisement that is stored already.

import type { Campaign } from '#core/models/Campaign.ts';
import type { Opened } from '#core/navigation/Entry.ts';
import { navigateNamed } from '#core/navigation/navigation.ts';

declare module '#core/navigation/routes.ts' {
  interface GivenTo {
    '/NewCampaignEditScreen': Campaign;
    '/EditDynamicCampaignScreen': Campaign;
    '/NewCampaignSpecialScreen': Campaign;
  }
}

/** One with a form has pages of its own in place of the fixed steps. */
export const openEditing = (campaign: Campaign): Opened =>
  navigateNamed(campaign.isNew ? '/EditDynamicCampaignScreen' : '/NewCampaignEditScreen', {}, campaign);

/** Closes with true once it is featured; with false or nothing when it is not, or not yet. */
export const openFeaturing = (campaign: Campaign) =>
  navigateNamed('/NewCampaignSpecialScreen', {}, campaign) as Opened<boolean>;
