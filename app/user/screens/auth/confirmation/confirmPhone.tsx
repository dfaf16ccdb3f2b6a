import { navigateTo, stack } from '#core/navigation/navigation.ts';
import { askForCode } from '../askForCode.ts';
import { ConfirmationPhoneScreen } from './ConfirmationPhoneScreen.tsx';
import type { ToConfirm } from './ConfirmationPhoneScreenProvider.ts';

/** Sends a code and opens the screen for it, unless the person has left the form meanwhile. */
export async function confirmPhone(person: ToConfirm): Promise<void> {
  const form = stack.screens.at(-1);
  const isSent = await askForCode(person.user.phoneNumber ?? '', person);
  if (isSent && stack.screens.at(-1) === form) navigateTo(<ConfirmationPhoneScreen {...person} />);
}
