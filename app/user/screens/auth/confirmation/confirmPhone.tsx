import type { AppProviderUser } from '#core/models/AppProviderUser.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { navigateTo, stack } from '#core/navigation/navigation.ts';
import { askForCode } from '../askForCode.ts';
import { ConfirmationPhoneScreen } from './ConfirmationPhoneScreen.tsx';

export interface ToConfirm {
  /** Whose phone number it is. On a sign-up, the whole new account. */
  user: AppProviderUser;
  isSignUp: boolean;
  imageFile?: PickedFile | undefined;
}

/** Sends a code and opens the screen for it, unless the person has left the form meanwhile. */
export async function confirmPhone(person: ToConfirm): Promise<void> {
  const form = stack.screens.at(-1);
  const isSent = await askForCode(person.user.phoneNumber ?? '', person);
  if (isSent && stack.screens.at(-1) === form) navigateTo(<ConfirmationPhoneScreen {...person} />);
}
