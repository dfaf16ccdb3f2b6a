import { SignInRepo } from '#core/repositories/SignInRepo.ts';
import { save } from '#core/services/save.tsx';
import { tabPreferences } from '#platform/preferences.ts';
import { offerLogin, offerSignUp, sayThatItFailed, sayThatNoSmsWasSent } from './messages.tsx';

/** Requests a code by SMS. Returns whether it was sent. If not, the user has already been told why. */
export async function askForCode(phoneNumber: string, { isSignUp }: { isSignUp: boolean }): Promise<boolean> {
  let isSent = false;
  await save(() => SignInRepo.instance.sendCode(phoneNumber, isSignUp), {
    saved: (answer) => {
      isSent = answer === 'sent';
      if (answer === 'no-account') {
        tabPreferences.set('number_without_account', phoneNumber);
        offerSignUp();
      }
      if (answer === 'has-account') offerLogin();
      if (answer === 'not-sent') sayThatNoSmsWasSent();
    },
    failed: sayThatItFailed,
  });
  return isSent;
}
