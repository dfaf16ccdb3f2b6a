// What happens between the first line of code and the first screen.

import { language } from '#core/localization/language.ts';
import { followHistory, navigateNamedRemoveUntil, navigateRemoveUntil } from '#core/navigation/navigation.ts';
import { openFirstAddress } from '#core/navigation/openFromOutside.ts';
import { NoInternetScreen } from '#core/screens/gates/NoInternetScreen.tsx';
import { ConnectivityService } from '#core/services/ConnectivityService.ts';
import { FirebaseNotifications } from '#core/services/FirebaseNotifications.tsx';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { reloadApp } from '#platform/app.ts';
import { reportCrash } from '#platform/crashReports.ts';
import { network } from '#platform/network.ts';
import { remoteConfig } from '#platform/remoteConfig.ts';
import { watchUsers } from './UserWatch.ts';

/** Makes ready what every screen needs. Answers the address that the app was opened with. */
export async function prepare(): Promise<string> {
  // The splash waits for these. The page has asked for them already.
  remoteConfig.fetch({ olderThanSeconds: 0, patience: 5_000 }).catch(() => {});
  void SettingsProvider.instance.initializeApp();
  watchUsers();
  FirebaseNotifications.instance.setUpListeners();
  await language.restore().catch(startAgainLater);
  return followHistory();
}

/** There is nothing to show without texts. The browser remembers that they could not be had, so only a new page helps. */
function startAgainLater(error: unknown): Promise<never> {
  reportCrash(error);
  network.noteLoss();
  network.onReturn(reloadApp);
  return new Promise(() => {});
}

export async function openFirstScreen(address: string): Promise<void> {
  openFirstAddress(address);
  if (await ConnectivityService.instance.checkIfConnected()) navigateNamedRemoveUntil('/intro_screen');
  else navigateRemoveUntil(<NoInternetScreen />);
}
