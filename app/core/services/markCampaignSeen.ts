import { CampaignsRepo } from '../repositories/campaigns/CampaignsRepo.ts';
import { SettingsProvider } from './SettingsProvider.ts';

/** Marks an advertisement as seen, both in `appUser` and in the stored user document. Does nothing for guests. */
export function markCampaignSeen(campaignId: string): void {
  const { appUser, setAppUser } = SettingsProvider.instance;
  if (!appUser) return;
  const user = appUser.copy();
  void CampaignsRepo.instance.markSeen(user, campaignId);
  setAppUser(user);
}
