import { SignInRepo } from '#core/repositories/SignInRepo.ts';
import { save } from '#core/services/save.tsx';
import { tabPreferences } from '#platform/preferences.ts';
import { offerLogin, offerSignUp, showSignInFailed, showSmsNotSent } from './messages.tsx';

/** Requests a code by SMS and returns whether it was sent. If it was not, tells the user why. */
export async function requestSmsCode(phoneNumber: string, { isSignUp }: { isSignUp: boolean }): Promise<boolean> {
  let isSent = false;
  await save(() => SignInRepo.instance.sendCode(phoneNumber, isSignUp), {
    onSaved: (answer) => {
      isSent = answer === 'sent';
      if (answer === 'no-account') {
        tabPreferences.set('number_without_account', phoneNumber);
        offerSignUp();
      }
      if (answer === 'has-account') offerLogin();
      if (answer === 'not-sent') showSmsNotSent();
    },
    onFailed: showSignInFailed,
  });
  return isSent;
}
