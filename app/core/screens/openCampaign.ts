import type { Campaign } from '../models/Campaign.ts';
import type { Opened } from '../navigation/Entry.ts';
import { navigateNamed } from '../navigation/navigation.ts';

declare module '../navigation/routes.ts' {
  interface GivenTo {
    '/campaign_details_screen': Campaign;
  }
}

/** Opens an advertisement's page, which shows what the record holds until it has read its own. */
export function openCampaign(campaign: Campaign): Opened {
  return navigateNamed('/campaign_details_screen', { id: campaign.id ?? '' }, campaign);
}
