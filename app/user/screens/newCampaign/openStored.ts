// Opens the screens for editing and featuring an existing advertisement.

import type { Campaign } from '#core/models/Campaign.ts';
import type { EntryHandle } from '#core/navigation/Entry.ts';
import { navigateNamed } from '#core/navigation/navigation.ts';

declare module '#core/navigation/routes.ts' {
  interface InitialDataByRoute {
    '/NewCampaignEditScreen': Campaign;
    '/EditDynamicCampaignScreen': Campaign;
    '/NewCampaignSpecialScreen': Campaign;
  }
}

/**
 * Opens the edit screen. There are two: one for categories with a form in the database (`isNew`), one for all others.
 */
export const openEditing = (campaign: Campaign): EntryHandle =>
  navigateNamed(campaign.isNew ? '/EditDynamicCampaignScreen' : '/NewCampaignEditScreen', {}, campaign);

/** Lets the user pay for featuring. The result of the screen is true if the advertisement is featured now. */
export const openFeaturing = (campaign: Campaign) =>
  navigateNamed('/NewCampaignSpecialScreen', {}, campaign) as EntryHandle<boolean>;
