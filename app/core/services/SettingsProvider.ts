// State that the whole app uses: the signed-in user, and the default image for advertisements without pictures.

import { makeAutoObservable, observableRef, onBecomeObserved, runInAction } from 'mobx';
import { deviceId } from '#platform/device.ts';
import { identity } from '#platform/identity.ts';
import { preferences } from '#platform/preferences.ts';
import { pushes } from '#platform/push.ts';
import { AuthService } from '../data/AuthService.ts';
import { applicationType } from '../data/applicationType.ts';
import { logFailure, logIfFails } from '../data/logFailure.ts';
import type { AppUser } from '../models/AppUser.ts';
import { TempUser } from '../models/TempUser.ts';
import { getDefaultImageUrl } from '../repositories/campaigns/defaultImage.ts';
import { UsersRepo } from '../repositories/UsersRepo.ts';

export class SettingsProvider {
  static readonly instance = new SettingsProvider();

  /** The signed-in user, kept up to date. Undefined for guests, and for everyone until `ready` resolves. */
  appUser: AppUser | undefined;
  /** The data of a sign-in that the user has started but not finished. */
  tempUser: TempUser | undefined;
  campaignDefaultImageUrl: string | undefined;
  /** Resolves when `appUser` is loaded, or immediately for guests. Rejects if loading fails. */
  ready: Promise<void> = Promise.resolve();
  #isLoadingImage = false;
  #stopWaiting = () => {};

  constructor() {
    makeAutoObservable(this, { appUser: observableRef, tempUser: observableRef, ready: false }, { autoBind: true });
    onBecomeObserved(this, 'campaignDefaultImageUrl', this.loadDefaultImage);
    let { uid } = identity;
    identity.listen((isByOtherTab) => {
      // The listener is also called for new tokens of the same user. Ignore them.
      if (uid === identity.uid) return;
      uid = identity.uid;
      this.#stopWaiting();
      this.setAppUser(undefined);
      if (uid && isByOtherTab) this.waitForUser(uid);
    });
  }

  /** Called when the app starts, and again if the user could not be loaded. */
  initializeApp(): Promise<void> {
    this.tempUser = TempUser.fromPreference(preferences.get('temp_user'));
    void this.loadDefaultImage();
    this.ready = this.setUser();
    // Prevents an unhandled rejection. Callers that await `ready` still get the error.
    this.ready.catch(() => {});
    return this.ready;
  }

  setAppUser(user: AppUser | undefined): void {
    this.appUser = user;
  }

  /**
   * Updates `appUser` after `values` were stored for the user `uid`, without waiting until the services report the
   * change. Does nothing if `uid` is no longer signed in.
   */
  applyStoredValues(uid: string | undefined, values: Partial<AppUser>): void {
    if (!this.appUser || this.appUser.uid !== uid) return;
    const user = this.appUser.copy(values);
    user.markStored();
    this.setAppUser(user);
  }

  private async setUser(): Promise<void> {
    const uid = AuthService.instance.currentUserUid();
    if (!uid) return;
    const user = await UsersRepo.instance.getAppUser(uid);
    if (uid !== AuthService.instance.currentUserUid()) return;
    this.setAppUser(user);
    // If the user has signed in on another device in the meantime, only that device should get push messages.
    if (user && (user.deviceId ?? deviceId()) === deviceId())
      void logIfFails(`users/${uid}`, UsersRepo.instance.setUserToken(pushes.token, applicationType()));
  }

  /**
   * After a sign-in in another tab, sets `appUser` as soon as that tab has stored this device's id in the account.
   * If `appUser` were set earlier, the account would seem to be used on another device, and the user would be signed
   * out.
   */
  private waitForUser(uid: string): void {
    const stop = UsersRepo.instance.getUserStream(uid).subscribe((user) => {
      if (user?.deviceId !== deviceId()) return;
      stop();
      this.setAppUser(user);
    });
    this.#stopWaiting = stop;
  }

  /** Loads the URL when the app starts. If that fails, tries again when an image needs the URL. */
  private async loadDefaultImage(): Promise<void> {
    if (this.#isLoadingImage || this.campaignDefaultImageUrl) return;
    this.#isLoadingImage = true;
    try {
      const url = await getDefaultImageUrl();
      runInAction(() => {
        this.campaignDefaultImageUrl = url;
      });
    } catch (error) {
      logFailure('app_links/campaign_default_image', error);
    } finally {
      this.#isLoadingImage = false;
    }
  }
}

export const checkUserLoggedIn = () => SettingsProvider.instance.appUser !== undefined;
