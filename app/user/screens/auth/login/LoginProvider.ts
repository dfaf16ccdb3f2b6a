import { makeAutoObservable, reaction } from 'mobx';
import { AppProviderUser } from '#core/models/AppProviderUser.ts';
import { checkUserLoggedIn } from '#core/services/SettingsProvider.ts';
import { confirmPhone } from '../confirmation/confirmPhone.tsx';
import { PhoneNumber } from '../phone/PhoneNumber.ts';

/** Lives as long as the app: a number that was typed stays until somebody is signed in. */
export class LoginProvider {
  static readonly instance = new LoginProvider();

  readonly phone = new PhoneNumber();

  constructor() {
    makeAutoObservable(this, { phone: false }, { autoBind: true });
    // The next person on this phone does not read the former one's.
    reaction(checkUserLoggedIn, () => this.phone.type(''));
  }

  async login(): Promise<void> {
    const phoneNumber = this.phone.international;
    if (phoneNumber) await confirmPhone({ user: new AppProviderUser({ phoneNumber }), isSignUp: false });
  }
}
