import { CampaignsRepo } from '../repositories/campaigns/CampaignsRepo.ts';
import { SettingsProvider } from './SettingsProvider.ts';

/** Marks an advertisement as seen by the signed-in user. */
export function markCampaignSeen(campaignId: string): void {
  const { appUser, setAppUser } = SettingsProvider.instance;
  if (!appUser) return;
  const user = appUser.copy();
  void CampaignsRepo.instance.markSeen(user, campaignId);
  setAppUser(user);
}
