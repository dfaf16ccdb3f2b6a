// The favourite advertisements of the signed-in user.

import { makeAutoObservable } from 'mobx';
import { AuthService } from '../data/AuthService.ts';
import { CampaignsRepo } from '../repositories/campaigns/CampaignsRepo.ts';
import { FeedbackService } from './FeedbackService.tsx';
import { SettingsProvider } from './SettingsProvider.ts';

export class Favourites {
  static readonly instance = new Favourites();

  /** Changes that are not stored yet, by campaign id. True adds a favourite, false removes it. */
  private readonly pendingChanges = new Map<string, boolean>();

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  includes(campaignId: string): boolean {
    const stored = SettingsProvider.instance.appUser?.favouriteListings ?? [];
    return this.pendingChanges.get(campaignId) ?? stored.includes(campaignId);
  }

  /**
   * Adds or removes a favourite. The change is visible immediately. If it cannot be stored, it is reverted and the user
   * is notified.
   */
  async toggle(campaignId: string): Promise<void> {
    const uid = SettingsProvider.instance.appUser?.uid;
    if (!uid) return;
    const isStoring = this.pendingChanges.has(campaignId);
    this.pendingChanges.set(campaignId, !this.includes(campaignId));
    if (isStoring) return;
    try {
      await this.storeChanges(uid, campaignId);
    } catch (error) {
      FeedbackService.instance.showFailure(error);
    }
    this.removePendingChange(campaignId);
  }

  /** Removes all favourites. Throws if this cannot be stored. */
  async clear(): Promise<void> {
    const uid = AuthService.instance.signedInUid();
    await CampaignsRepo.instance.removeAllCampaignsFromFavorites(uid);
    SettingsProvider.instance.applyStoredValues(uid, { favouriteListings: [] });
  }

  /** Stores whether an advertisement is a favourite. If the user taps again during the write, another write follows. */
  private async storeChanges(uid: string, campaignId: string): Promise<void> {
    let isFavourite: boolean | undefined;
    while (isFavourite !== this.pendingChanges.get(campaignId)) {
      isFavourite = this.pendingChanges.get(campaignId) === true;
      await CampaignsRepo.instance.addRemoveCampaignToFavorites(uid, campaignId, isFavourite);
      this.updateAppUser(uid, campaignId, isFavourite);
    }
  }

  private updateAppUser(uid: string, campaignId: string, isFavourite: boolean): void {
    const { appUser, applyStoredValues } = SettingsProvider.instance;
    const others = (appUser?.favouriteListings ?? []).filter((id) => id !== campaignId);
    applyStoredValues(uid, { favouriteListings: isFavourite ? [...others, campaignId] : others });
  }

  private removePendingChange(campaignId: string): void {
    this.pendingChanges.delete(campaignId);
  }
}
