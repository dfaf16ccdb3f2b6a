import type { AppUser } from '../models/AppUser.ts';
import type { Opened } from '../navigation/Entry.ts';
import { navigateNamed } from '../navigation/navigation.ts';

declare module '../navigation/routes.ts' {
  interface GivenTo {
    '/advertiser_details_screen': AppUser;
  }
}

/** Opens the page of somebody who advertises. A chat that is begun there is about the campaign. */
export const openAdvertiser = (advertiser: AppUser, campaignId = ''): Opened =>
  navigateNamed(
    '/advertiser_details_screen',
    { id: advertiser.uid ?? '', ...(campaignId && { campaignId }) },
    advertiser,
  );
