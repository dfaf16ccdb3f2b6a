import { AppProviderUser } from '#core/models/AppProviderUser.ts';
import { navigateNamed } from '#core/navigation/navigation.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { confirmPhone } from './confirmation/confirmPhone.tsx';

/** Opens the sign-in screen. For an unfinished sign-in, sends a new code and opens the code screen instead. */
export function openSignIn(): void {
  const { tempUser } = SettingsProvider.instance;
  if (!tempUser?.phoneNumber) {
    navigateNamed('/AuthScreen');
    return;
  }
  const { phoneNumber, fullName, email, profileType, processType, image } = tempUser;
  void confirmPhone({
    user: new AppProviderUser({ phoneNumber, fullName, email, profileType, isProvider: false }),
    isSignUp: processType === 'sign_up',
    imageFile: image && new File([new Uint8Array(image)], 'picture'),
  });
}
