// The favourite advertisements of the signed-in user.

import { makeAutoObservable } from 'mobx';
import { AuthService } from '../data/AuthService.ts';
import { CampaignsRepo } from '../repositories/campaigns/CampaignsRepo.ts';
import { FeedbackService } from './FeedbackService.tsx';
import { SettingsProvider } from './SettingsProvider.ts';

export class Favourites {
  static readonly instance = new Favourites();

  /** Changes that are not stored yet, by campaign id. True adds a favourite, false removes it. */
  private readonly wanted = new Map<string, boolean>();

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  includes(campaignId: string): boolean {
    const stored = SettingsProvider.instance.appUser?.favouriteListings ?? [];
    return this.wanted.get(campaignId) ?? stored.includes(campaignId);
  }

  /** Optimistic: takes effect immediately. If the change cannot be stored, it is reverted and the user is notified. */
  async toggle(campaignId: string): Promise<void> {
    const uid = SettingsProvider.instance.appUser?.uid;
    if (!uid) return;
    const isStoring = this.wanted.has(campaignId);
    this.wanted.set(campaignId, !this.includes(campaignId));
    if (isStoring) return;
    try {
      await this.store(uid, campaignId);
    } catch (error) {
      FeedbackService.instance.showFailure(error);
    }
    this.forget(campaignId);
  }

  /** Removes all favourites. Throws when that cannot be stored. */
  async clear(): Promise<void> {
    const uid = AuthService.instance.signedInUid();
    await CampaignsRepo.instance.removeAllCampaignsFromFavorites(uid);
    SettingsProvider.instance.showStored(uid, { favouriteListings: [] });
  }

  /** Sends one write at a time until the state after the last tap is stored. */
  private async store(uid: string, campaignId: string): Promise<void> {
    let add: boolean | undefined;
    while (add !== this.wanted.get(campaignId)) {
      add = this.wanted.get(campaignId) === true;
      await CampaignsRepo.instance.addRemoveCampaignToFavorites(uid, campaignId, add);
      this.tellSettings(uid, campaignId, add);
    }
  }

  private tellSettings(uid: string, campaignId: string, add: boolean): void {
    const { appUser, showStored } = SettingsProvider.instance;
    const others = (appUser?.favouriteListings ?? []).filter((id) => id !== campaignId);
    showStored(uid, { favouriteListings: add ? [...others, campaignId] : others });
  }

  private forget(campaignId: string): void {
    this.wanted.delete(campaignId);
  }
}
