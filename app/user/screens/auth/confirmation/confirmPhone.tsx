import { navigateTo, stack } from '#core/navigation/navigation.ts';
import { askForCode } from '../askForCode.ts';
import { readAwaited, type ToConfirm } from './awaitedCode.ts';
import { ConfirmationPhoneScreen } from './ConfirmationPhoneScreen.tsx';

/** Sends a code and opens the screen to enter it, unless the user has left the form in the meantime. */
export async function confirmPhone(person: ToConfirm): Promise<void> {
  const form = stack.screens.at(-1);
  const isSent = await askForCode(person.user.phoneNumber ?? '', person);
  if (isSent && stack.screens.at(-1) === form) navigateTo(<ConfirmationPhoneScreen {...person} />);
}

/** Reopens the code screen if the browser has discarded the tab while it was open. Returns its data, if any. */
export function goOnConfirming(): ToConfirm | undefined {
  const person = readAwaited();
  if (person) navigateTo(<ConfirmationPhoneScreen {...person} />);
  return person;
}
