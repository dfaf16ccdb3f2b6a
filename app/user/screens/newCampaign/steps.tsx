// The road of a new advertisement, step by step. One record travels: each step writes its answers into it, and nothing is
// stored before the last. A step knows what it asks, and only this file what follows it.

import type { Campaign } from '#core/models/Campaign.ts';
import { navigateNamed, navigateTo } from '#core/navigation/navigation.ts';
import { NewCampaignCategoryScreen } from './category/NewCampaignCategoryScreen.tsx';
import { NewCampaignTerms2Screen } from './fees/NewCampaignTerms2Screen.tsx';
import { NewCampaignLocationScreen } from './location/NewCampaignLocationScreen.tsx';

declare module '#core/navigation/routes.ts' {
  interface GivenTo {
    '/NewCampaignDynamicDetailsScreen': { campaign: Campaign; editMode: boolean };
  }
}

export const openCategory = (campaign: Campaign) =>
  navigateTo(<NewCampaignCategoryScreen campaign={campaign} onNext={() => openFees(campaign)} />);

const openFees = (campaign: Campaign) =>
  navigateTo(<NewCampaignTerms2Screen campaign={campaign} onNext={() => openLocation(campaign)} />);

const openLocation = (campaign: Campaign) =>
  navigateTo(<NewCampaignLocationScreen campaign={campaign} onNext={() => openDetails(campaign)} />);

/** Stands in for the details of categories without a form too, until their steps come. */
const openDetails = (campaign: Campaign) =>
  navigateNamed('/NewCampaignDynamicDetailsScreen', {}, { campaign, editMode: false });
