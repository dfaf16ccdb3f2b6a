import type { AppUser } from '../models/AppUser.ts';
import type { EntryHandle } from '../navigation/Entry.ts';
import { navigateNamed } from '../navigation/navigation.ts';

declare module '../navigation/routes.ts' {
  interface InitialDataByRoute {
    '/advertiser_details_screen': AppUser;
  }
}

/** Opens the page of an advertiser. If `campaignId` is given, a chat started on that page is about the campaign. */
export const openAdvertiser = (advertiser: AppUser, campaignId = ''): EntryHandle =>
  navigateNamed(
    '/advertiser_details_screen',
    { id: advertiser.uid ?? '', ...(campaignId && { campaignId }) },
    advertiser,
  );
