import { navigateTo, stack } from '#core/navigation/navigation.ts';
import { askForCode } from '../askForCode.ts';
import { readAwaited, type ToConfirm } from './awaitedCode.ts';
import { ConfirmationPhoneScreen } from './ConfirmationPhoneScreen.tsx';

/** Sends a code and opens the screen for it, unless the person has left the form meanwhile. */
export async function confirmPhone(person: ToConfirm): Promise<void> {
  const form = stack.screens.at(-1);
  const isSent = await askForCode(person.user.phoneNumber ?? '', person);
  if (isSent && stack.screens.at(-1) === form) navigateTo(<ConfirmationPhoneScreen {...person} />);
}

/** Opens the screen again that the tab was left on while its person read the SMS. Answers for whom. */
export function goOnConfirming(): ToConfirm | undefined {
  const person = readAwaited();
  if (person) navigateTo(<ConfirmationPhoneScreen {...person} />);
  return person;
}
