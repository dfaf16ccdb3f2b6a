// Screens for editing and featuring a stored campaign.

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

/** Campaigns with a form have their own screen, because they are not edited in the fixed steps. */
export const openEditing = (campaign: Campaign): EntryHandle =>
  navigateNamed(campaign.isNew ? '/EditDynamicCampaignScreen' : '/NewCampaignEditScreen', {}, campaign);

/** The screen closes with true once the campaign is featured, and with false or undefined if it is not, or not yet. */
export const openFeaturing = (campaign: Campaign) =>
  navigateNamed('/NewCampaignSpecialScreen', {}, campaign) as EntryHandle<boolean>;
