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
 * Opens the screen for editing an advertisement. If the advertisement was created with its category's form (`isNew`),
 * the user edits it with the same form.
 */
export const openEditing = (campaign: Campaign): EntryHandle =>
  navigateNamed(campaign.isNew ? '/EditDynamicCampaignScreen' : '/NewCampaignEditScreen', {}, campaign);

/** Opens the screen on which users pay to have their advertisement featured. Its result is true if they have paid. */
export const openFeaturing = (campaign: Campaign) =>
  navigateNamed('/NewCampaignSpecialScreen', {}, campaign) as EntryHandle<boolean>;
