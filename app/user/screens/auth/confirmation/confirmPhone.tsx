import { navigateTo, stack } from '#core/navigation/navigation.ts';
import { requestSmsCode } from '../requestSmsCode.ts';
import { ConfirmationPhoneScreen } from './ConfirmationPhoneScreen.tsx';
import { type PendingSignIn, readPendingSignIn } from './pendingSignIn.ts';

/** Sends a code by SMS. Then opens the screen to enter it, unless the user has left the form in the meantime. */
export async function confirmPhone(pendingSignIn: PendingSignIn): Promise<void> {
  const form = stack.screens.at(-1);
  const isSent = await requestSmsCode(pendingSignIn.user.phoneNumber ?? '', pendingSignIn);
  if (isSent && stack.screens.at(-1) === form) navigateTo(<ConfirmationPhoneScreen {...pendingSignIn} />);
}

/** Reopens the code screen if it was open when the browser discarded the tab. Returns its data, if any. */
export function resumePhoneConfirmation(): PendingSignIn | undefined {
  const pendingSignIn = readPendingSignIn();
  if (pendingSignIn) navigateTo(<ConfirmationPhoneScreen {...pendingSignIn} />);
  return pendingSignIn;
}
