// What an advertiser can do with an advertisement that is stored already.

import type { Campaign } from '#core/models/Campaign.ts';
import type { Opened } from '#core/navigation/Entry.ts';
import { navigateNamed } from '#core/navigation/navigation.ts';

declare module '#core/navigation/routes.ts' {
  interface GivenTo {
    '/NewCampaignEditScreen': Campaign;
    '/NewCampaignSpecialScreen': Campaign;
  }
}

/** For one of the fixed steps. It closes with the saved advertisement, or with nothing. */
export const openEditing = (campaign: Campaign) =>
  navigateNamed('/NewCampaignEditScreen', {}, campaign) as Opened<Campaign>;

/** Closes with true once it is featured; with false or nothing when it is not, or not yet. */
export const openFeaturing = (campaign: Campaign) =>
  navigateNamed('/NewCampaignSpecialScreen', {}, campaign) as Opened<boolean>;
