// What the whole app asks: who is signed in, and what stands for an advertisement without pictures.

import { makeAutoObservable, observableRef, onBecomeObserved, runInAction } from 'mobx';
import { deviceId } from '#platform/device.ts';
import { identity } from '#platform/identity.ts';
import { preferences } from '#platform/preferences.ts';
import { pushes } from '#platform/push.ts';
import { AuthService } from '../data/AuthService.ts';
import { applicationType } from '../data/applicationType.ts';
import { inPassing, logFailure } from '../data/logFailure.ts';
import type { AppUser } from '../models/AppUser.ts';
import { TempUser } from '../models/TempUser.ts';
import { getDefaultImageUrl } from '../repositories/campaigns/defaultImage.ts';
import { UsersRepo } from '../repositories/UsersRepo.ts';

export class SettingsProvider {
  static readonly instance = new SettingsProvider();

  /** The signed-in person. Absent for a guest, and for everybody until the app is `ready`. */
  appUser: AppUser | undefined;
  /** A sign-in that was begun and not finished. */
  tempUser: TempUser | undefined;
  campaignDefaultImageUrl: string | undefined;
  /** The end of the start-up load of the signed-in person. It fails when they could not be read. */
  ready: Promise<void> = Promise.resolve();
  #isReadingImage = false;
  #stopAwaiting = () => {};

  constructor() {
    makeAutoObservable(this, { appUser: observableRef, tempUser: observableRef, ready: false }, { autoBind: true });
    onBecomeObserved(this, 'campaignDefaultImageUrl', this.loadDefaultImage);
    let { uid } = identity;
    identity.listen((isByOtherTab) => {
      // A new token is no new person.
      if (uid === identity.uid) return;
      uid = identity.uid;
      this.#stopAwaiting();
      this.setAppUser(undefined);
      if (uid && isByOtherTab) this.awaitUser(uid);
    });
  }

  /** At the start of the app, and again when that could not read the person. */
  initializeApp(): Promise<void> {
    this.tempUser = TempUser.fromPreference(preferences.get('temp_user'));
    void this.loadDefaultImage();
    this.ready = this.setUser();
    // Whoever waits for it is told.
    this.ready.catch(() => {});
    return this.ready;
  }

  /** The signed-in person changes nowhere else. */
  setAppUser(user: AppUser | undefined): void {
    this.appUser = user;
  }

  /** Some of a person's own values are stored now. They count at once, if it is still that person. */
  showStored(uid: string | undefined, values: Partial<AppUser>): void {
    if (!this.appUser || this.appUser.uid !== uid) return;
    const user = this.appUser.copy(values);
    user.remember();
    this.setAppUser(user);
  }

  private async setUser(): Promise<void> {
    const uid = AuthService.instance.currentUserUid();
    if (!uid) return;
    const user = await UsersRepo.instance.getAppUser(uid);
    if (uid !== AuthService.instance.currentUserUid()) return;
    this.setAppUser(user);
    // The pushes of somebody who has signed in on another device since belong there.
    if (user && (user.deviceId ?? deviceId()) === deviceId())
      void inPassing(`users/${uid}`, UsersRepo.instance.setUserToken(pushes.token, applicationType()));
  }

  /** Another tab signs somebody in. It may still have to make their account, and to give it to this device. */
  private awaitUser(uid: string): void {
    const stop = UsersRepo.instance.getUserStream(uid).listen((user) => {
      if (user?.deviceId !== deviceId()) return;
      stop();
      this.setAppUser(user);
    });
    this.#stopAwaiting = stop;
  }

  /** Again whenever a picture needs it that the last try has not brought. */
  private async loadDefaultImage(): Promise<void> {
    if (this.#isReadingImage || this.campaignDefaultImageUrl) return;
    this.#isReadingImage = true;
    try {
      const url = await getDefaultImageUrl();
      runInAction(() => {
        this.campaignDefaultImageUrl = url;
      });
    } catch (error) {
      logFailure('app_links/campaign_default_image', error);
    } finally {
      this.#isReadingImage = false;
    }
  }
}

/** Whether somebody is signed in. */
export const checkUserLoggedIn = () => SettingsProvider.instance.appUser !== undefined;
