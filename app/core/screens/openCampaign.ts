import type { Campaign } from '../models/Campaign.ts';
import type { EntryHandle } from '../navigation/Entry.ts';
import { navigateNamed } from '../navigation/navigation.ts';

declare module '../navigation/routes.ts' {
  interface InitialDataByRoute {
    '/campaign_details_screen': Campaign;
  }
}

/** Opens the page of an advertisement. The page shows `campaign` until the latest version is loaded. */
export function openCampaign(campaign: Campaign): EntryHandle {
  return navigateNamed('/campaign_details_screen', { id: campaign.id ?? '' }, campaign);
}
