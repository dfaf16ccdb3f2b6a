import { identity } from '#platform/identity.ts';
import { pushes } from '#platform/push.ts';
import { applicationType } from '../data/applicationType.ts';
import { navigateNamedRemoveUntil, openVeil } from '../navigation/navigation.ts';
import { UsersRepo } from '../repositories/UsersRepo.ts';
import { SettingsProvider } from './SettingsProvider.ts';

/**
 * Takes the account off this device, also when the services cannot be told, and opens the sign-in page: after a pause,
 * in milliseconds, where there is something to read before.
 */
export async function signOut({ pause = 0 } = {}): Promise<void> {
  const veil = openVeil();
  await UsersRepo.instance.setUserToken(pushes.token, applicationType(), { addingToken: false }).catch(() => {});
  SettingsProvider.instance.setAppUser(undefined);
  identity.signOut();
  if (pause) await new Promise((resolve) => setTimeout(resolve, pause));
  veil.close();
  navigateNamedRemoveUntil('/AuthScreen');
}
