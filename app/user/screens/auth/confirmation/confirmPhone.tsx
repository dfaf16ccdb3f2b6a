import { navigateTo, stack } from '#core/navigation/navigation.ts';
import { askForCode } from '../askForCode.ts';
import { readAwaited, type ToConfirm } from './awaitedCode.ts';
import { ConfirmationPhoneScreen } from './ConfirmationPhoneScreen.tsx';

/** Sends a code and opens the screen to enter it, unless the user has left the form in the meantime. */
export async function confirmPhone(pendingSignIn: ToConfirm): Promise<void> {
  const form = stack.screens.at(-1);
  const isSent = await askForCode(pendingSignIn.user.phoneNumber ?? '', pendingSignIn);
  if (isSent && stack.screens.at(-1) === form) navigateTo(<ConfirmationPhoneScreen {...pendingSignIn} />);
}

/** Reopens the code screen if the browser has discarded the tab while it was open. Returns its data, if any. */
export function goOnConfirming(): ToConfirm | undefined {
  const pendingSignIn = readAwaited();
  if (pendingSignIn) navigateTo(<ConfirmationPhoneScreen {...pendingSignIn} />);
  return pendingSignIn;
}
