import { identity } from '#platform/identity.ts';
import { pushes } from '#platform/push.ts';
import { applicationType } from '../data/applicationType.ts';
import { navigateNamedRemoveUntil, openLoadingOverlay } from '../navigation/navigation.ts';
import { UsersRepo } from '../repositories/UsersRepo.ts';
import { SettingsProvider } from './SettingsProvider.ts';

/**
 * Signs the user out on this device, even if the services cannot be reached, and opens the sign-in page. `pause` is a
 * delay in milliseconds before the page opens, so that the user can read a message first.
 */
export async function signOut({ pause = 0 } = {}): Promise<void> {
  const overlay = openLoadingOverlay();
  await UsersRepo.instance.setUserToken(pushes.token, applicationType(), { addingToken: false }).catch(() => {});
  SettingsProvider.instance.setAppUser(undefined);
  identity.signOut();
  if (pause) await new Promise((resolve) => setTimeout(resolve, pause));
  overlay.close();
  navigateNamedRemoveUntil('/AuthScreen');
}
