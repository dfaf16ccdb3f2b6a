import { CampaignsRepo } from '../repositories/campaigns/CampaignsRepo.ts';
import { SettingsProvider } from './SettingsProvider.ts';

/** The person has opened an advertisement. It is marked as seen from now on, and its advertiser's count goes up. */
export function noteSeen(campaignId: string): void {
  const { appUser, setAppUser } = SettingsProvider.instance;
  if (appUser) {
    const user = appUser.copy();
    void CampaignsRepo.instance.markSeen(user, campaignId);
    setAppUser(user);
  }
  void CampaignsRepo.instance.addSeenToTheCampaign(campaignId);
}
