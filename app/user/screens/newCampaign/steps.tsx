// The road of a new advertisement, step by step. One record travels: each step writes its answers into it, and nothing is
// stored before the last. A step knows what it asks, and only this file what follows it.

import type { Campaign } from '#core/models/Campaign.ts';
import type { ListingCategory } from '#core/models/ListingCategory.ts';
import type { Opened } from '#core/navigation/Entry.ts';
import { navigateNamed, navigateTo } from '#core/navigation/navigation.ts';
import { feeTexts } from '#core/repositories/feeTexts.ts';
import { NewCampaignCategoryScreen } from './category/NewCampaignCategoryScreen.tsx';
import { NewCampaignDetailsScreen } from './details/NewCampaignDetailsScreen.tsx';
import { NewCampaignTerms2Screen } from './fees/NewCampaignTerms2Screen.tsx';
import { NewCampaignLocationScreen } from './location/NewCampaignLocationScreen.tsx';
import { NewCampaignUploadingScreen } from './media/NewCampaignUploadingScreen.tsx';
import { NewCampaignPreviewScreen } from './preview/NewCampaignPreviewScreen.tsx';
import { NewCampaignPriceScreen } from './price/NewCampaignPriceScreen.tsx';

declare module '#core/navigation/routes.ts' {
  interface GivenTo {
    '/NewCampaignDynamicDetailsScreen': { campaign: Campaign; editMode: boolean };
  }
}

export const openCategory = (campaign: Campaign) =>
  navigateTo(<NewCampaignCategoryScreen campaign={campaign} onNext={(all) => openFees(campaign, all)} />);

const openFees = (campaign: Campaign, categories: ListingCategory[]) =>
  navigateTo(
    <NewCampaignTerms2Screen campaign={campaign} fees={feeTexts(categories)} onNext={() => openLocation(campaign)} />,
  );

const openLocation = (campaign: Campaign) =>
  navigateTo(<NewCampaignLocationScreen campaign={campaign} onNext={() => openDetails(campaign)} />);

/** A category with a form has a road of its own from here on. */
const openDetails = (campaign: Campaign): Opened =>
  campaign.isNew
    ? navigateNamed('/NewCampaignDynamicDetailsScreen', {}, { campaign, editMode: false })
    : navigateTo(<NewCampaignDetailsScreen campaign={campaign} onNext={() => openPrice(campaign)} />);

const openPrice = (campaign: Campaign) =>
  navigateTo(<NewCampaignPriceScreen campaign={campaign} onNext={() => openMedia(campaign)} />);

const openMedia = (campaign: Campaign) =>
  navigateTo(<NewCampaignUploadingScreen campaign={campaign} onNext={() => openPreview(campaign)} />);

const openPreview = (campaign: Campaign) => navigateTo(<NewCampaignPreviewScreen campaign={campaign} />);
