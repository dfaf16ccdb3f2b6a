// Last step of startup: checks the app version and opens the first screen for the user.

import { makeAutoObservable, runInAction } from 'mobx';
import { AppCache } from '#core/data/AppCache.ts';
import type { AppUser } from '#core/models/AppUser.ts';
import { preloadScreen } from '#core/navigation/lazyScreen.tsx';
import { navigateNamedRemoveUntil, navigateRemoveUntil } from '#core/navigation/navigation.ts';
import { AppVersionValidation } from '#core/screens/gates/AppVersionValidation.ts';
import { UpdateScreen } from '#core/screens/gates/UpdateScreen.tsx';
import { ConnectivityService } from '#core/services/ConnectivityService.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { browserHistory } from '#platform/history.ts';
import { identity } from '#platform/identity.ts';
import { network } from '#platform/network.ts';
import { tabPreferences } from '#platform/preferences.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';

/** The splash screen shows an error if the signed-in user's data has not loaded after this time. */
const timeoutMs = 10_000;

export class IntroProvider {
  /** Whether loading the signed-in user has failed, or is taking too long. */
  hasFailed = false;
  #latestStart = 0;
  #stopWaiting = () => {};

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  async start(): Promise<void> {
    this.dispose();
    const start = this.#latestStart;
    const isCurrent = () => start === this.#latestStart;
    this.hasFailed = false;
    ConnectivityService.instance.initializeConnectivityListeners();
    const screenLoaded = preloadScreen(identity.uid ? '/HomeScreen' : guestScreen());
    const timeout = new Promise<void>((resolve) => setTimeout(resolve, timeoutMs));
    const version = new AppVersionValidation();
    const isValid = await version.checkAppVersion();
    AppCache.instance.cacheObject('pagination_hits_per_page', remoteConfig.number('pagination_hits_per_page') ?? 50);
    if (!isCurrent()) return;
    if (isValid) await this.showFirstScreen(Promise.race([screenLoaded, timeout]), timeout, isCurrent);
    else
      navigateRemoveUntil(
        <UpdateScreen
          targetVersion={version.targetVersion}
          monthName={version.updateMonthName}
          storeUrl={version.storeUrl}
        />,
      );
  }

  dispose(): void {
    this.#latestStart++;
    this.#stopWaiting();
  }

  private async showFirstScreen(
    screenLoaded: Promise<void>,
    timeout: Promise<void>,
    isCurrent: () => boolean,
  ): Promise<void> {
    const settings = SettingsProvider.instance;
    // If loading the user has failed, for example while offline, try again.
    const userLoaded = settings.ready.catch(settings.initializeApp).then(
      () => true,
      () => false,
    );
    if (!(await Promise.race([userLoaded, timeout])))
      runInAction(() => {
        if (isCurrent()) this.hasFailed = true;
      });
    // Wait even after the timeout, so that the app still opens if the response arrives late.
    const isUserLoaded = await userLoaded;
    if (!isUserLoaded) {
      if (isCurrent()) this.#stopWaiting = network.onReachableAgain(this.start);
      return;
    }
    // Wait for the code of the next screen, so that no loading indicator follows the splash screen.
    await screenLoaded;
    if (isCurrent()) openFirstScreenFor(settings.appUser);
  }
}

const guestScreen = () =>
  browserHistory.isReloadOrReturn && tabPreferences.get('looks_around') ? '/HomeScreen' : '/AuthScreen';

function openFirstScreenFor(user: AppUser | undefined): void {
  // If the account document is missing, the user has not finished the sign-up. Sign them out, so that they can start
  // over.
  if (!user) identity.signOut();
  const name = !user ? guestScreen() : user.isBlocked ? '/BlockedUserScreen' : '/HomeScreen';
  navigateNamedRemoveUntil(name, undefined, {}, { fadeIn: 1000 });
}
