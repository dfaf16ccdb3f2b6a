// Last step of startup: checks the app version and opens the first screen for the user.

import { makeAutoObservable, runInAction } from 'mobx';
import { AppCache } from '#core/data/AppCache.ts';
import type { AppUser } from '#core/models/AppUser.ts';
import { prepareScreen } from '#core/navigation/lazyScreen.tsx';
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

/** How long the splash screen waits for the services before it shows an error, in milliseconds. */
const patience = 10_000;

export class IntroProvider {
  /** Whether loading the signed-in user has failed, or is taking too long. */
  hasFailed = false;
  #latest = 0;
  #stopWaiting = () => {};

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  async start(): Promise<void> {
    this.dispose();
    const start = this.#latest;
    const isPresent = () => start === this.#latest;
    this.hasFailed = false;
    ConnectivityService.instance.initializeConnectivityListeners();
    const next = prepareScreen(identity.uid ? '/HomeScreen' : screenOfGuest());
    const enough = new Promise<void>((resolve) => setTimeout(resolve, patience));
    const version = new AppVersionValidation();
    const isValid = await version.checkAppVersion();
    AppCache.instance.cacheObject('pagination_hits_per_page', remoteConfig.number('pagination_hits_per_page') ?? 50);
    if (!isPresent()) return;
    if (isValid) await this.showFirstScreen(Promise.race([next, enough]), enough, isPresent);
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
    this.#latest++;
    this.#stopWaiting();
  }

  private async showFirstScreen(next: Promise<void>, enough: Promise<void>, isPresent: () => boolean): Promise<void> {
    const settings = SettingsProvider.instance;
    // If loading the user has failed, for example while offline, try again.
    const ready = settings.ready.catch(settings.initializeApp).then(
      () => true,
      () => false,
    );
    if (!(await Promise.race([ready, enough])))
      runInAction(() => {
        if (isPresent()) this.hasFailed = true;
      });
    // Continue to wait after the timeout, because a late answer is still useful.
    if (!(await ready)) {
      if (isPresent()) this.#stopWaiting = network.onReturn(this.start);
      return;
    }
    // Wait for the code of the next screen, so that no loading indicator follows the splash screen.
    await next;
    if (isPresent()) openScreenOf(settings.appUser);
  }
}

const screenOfGuest = () =>
  browserHistory.isReturn && tabPreferences.get('looks_around') ? '/HomeScreen' : '/AuthScreen';

function openScreenOf(user: AppUser | undefined): void {
  // A signed-in user without an account document has never finished the sign-up.
  if (!user) identity.signOut();
  const name = !user ? screenOfGuest() : user.isBlocked ? '/BlockedUserScreen' : '/HomeScreen';
  navigateNamedRemoveUntil(name, undefined, {}, { fadeIn: 1000 });
}
