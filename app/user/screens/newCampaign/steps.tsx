// The steps for creating an advertisement. All steps write to the same `Campaign`, which is stored after the last step.
// Only this file defines the order of the steps.

import type { Campaign } from '#core/models/Campaign.ts';
import type { ListingCategory } from '#core/models/ListingCategory.ts';
import type { EntryHandle } from '#core/navigation/Entry.ts';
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
  interface InitialDataByRoute {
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

/** If the category has a form in the database (`isNew`), this form replaces all remaining steps. */
const openDetails = (campaign: Campaign): EntryHandle =>
  campaign.isNew
    ? navigateNamed('/NewCampaignDynamicDetailsScreen', {}, { campaign, editMode: false })
    : navigateTo(<NewCampaignDetailsScreen campaign={campaign} onNext={() => openPrice(campaign)} />);

const openPrice = (campaign: Campaign) =>
  navigateTo(<NewCampaignPriceScreen campaign={campaign} onNext={() => openMedia(campaign)} />);

const openMedia = (campaign: Campaign) =>
  navigateTo(<NewCampaignUploadingScreen campaign={campaign} onNext={() => openPreview(campaign)} />);

const openPreview = (campaign: Campaign) => navigateTo(<NewCampaignPreviewScreen campaign={campaign} />);
