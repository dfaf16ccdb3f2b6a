// The end of each start: through the gates to the one screen that fits the person.

import { makeAutoObservable, runInAction } from 'mobx';
import { navigateNamedRemoveUntil, navigateRemoveUntil } from '#core/navigation/navigation.ts';
import { AppVersionValidation } from '#core/screens/gates/AppVersionValidation.ts';
import { UpdateScreen } from '#core/screens/gates/UpdateScreen.tsx';
import { AppCache } from '#core/services/AppCache.ts';
import { ConnectivityService } from '#core/services/ConnectivityService.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { identity } from '#platform/identity.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';

export class IntroProvider {
  /** The signed-in person could not be read. */
  hasFailed = false;
  private isActive = true;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  async start(): Promise<void> {
    this.hasFailed = false;
    ConnectivityService.instance.initializeConnectivityListeners();
    const version = new AppVersionValidation();
    const isValid = await version.checkAppVersion();
    AppCache.instance.cacheObject('pagination_hits_per_page', remoteConfig.number('pagination_hits_per_page') ?? 50);
    if (!this.isActive) return;
    if (isValid) await this.showFirstScreen();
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
    this.isActive = false;
  }

  private async showFirstScreen(): Promise<void> {
    const settings = SettingsProvider.instance;
    try {
      // What failed before the network was back is tried again.
      await settings.ready.catch(settings.initializeApp);
    } catch {
      runInAction(() => {
        this.hasFailed = true;
      });
      return;
    }
    if (!this.isActive) return;
    const { appUser } = settings;
    // An account that was never finished has no document.
    if (!appUser) identity.signOut();
    if (!appUser) navigateNamedRemoveUntil('/AuthScreen');
    else navigateNamedRemoveUntil(appUser.isBlocked ? '/BlockedUserScreen' : '/HomeScreen');
  }
}
