import type { AppUser } from '../models/AppUser.ts';
import type { EntryHandle } from '../navigation/Entry.ts';
import { navigateNamed } from '../navigation/navigation.ts';

declare module '../navigation/routes.ts' {
  interface InitialDataByRoute {
    '/advertiser_details_screen': AppUser;
  }
}

/**
 * Opens the page of an advertiser. If the user starts a chat there, it is about the advertisement with `campaignId`.
 */
export const openAdvertiser = (advertiser: AppUser, campaignId = ''): EntryHandle =>
  navigateNamed(
    '/advertiser_details_screen',
    { id: advertiser.uid ?? '', ...(campaignId && { campaignId }) },
    advertiser,
  );
