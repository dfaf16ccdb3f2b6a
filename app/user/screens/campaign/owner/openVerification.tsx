import type { Campaign } from '#core/models/Campaign.ts';
import { lazyScreen } from '#core/navigation/lazyScreen.tsx';
import { navigateTo } from '#core/navigation/navigation.ts';

const CampaignBuildingVerificationScreen = lazyScreen(() =>
  import('./CampaignBuildingVerificationScreen.tsx').then((file) => file.CampaignBuildingVerificationScreen),
);

/** Opens the verification form. The result is the updated advertisement, or undefined if the user goes back. */
export const openVerification = (campaign: Campaign) =>
  navigateTo<Campaign>(<CampaignBuildingVerificationScreen campaign={campaign} />, { mustLogged: true });
