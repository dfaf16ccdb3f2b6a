import { makeAutoObservable, reaction } from 'mobx';
import { openVeil, stack } from '#core/navigation/navigation.ts';
import { save } from '#core/navigation/save.tsx';
import { SignInRepo } from '#core/repositories/SignInRepo.ts';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';
import { NationalSignOn, type SignOn, type SignOnOutcome } from '#core/services/NationalSignOn.ts';
import { checkUserLoggedIn } from '#core/services/SettingsProvider.ts';
import { identity } from '#platform/identity.ts';
import { confirmPhone } from '../confirmation/confirmPhone.tsx';
import { sayThatItFailed } from '../messages.tsx';
import { SignIn } from '../SignIn.ts';
import { SignUpForm } from './SignUpForm.ts';

type SignedOn = SignOnOutcome & { kind: 'signed-on' };

/** Lives as long as the app: the form stays as it is until somebody is signed in. */
export class SignUpProvider {
  static readonly instance = new SignUpProvider();

  form = new SignUpForm();
  /** The form comes after the national sign-on. */
  showNafazForm = true;
  #signOn: SignOn | undefined;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
    // The next person on this phone does not get the former one's identity.
    reaction(checkUserLoggedIn, () => this.clear());
  }

  changeform(): void {
    this.showNafazForm = !this.showNafazForm;
  }

  /** To be called within the tap. Whoever has an account is signed in, and anybody else gets the form. */
  async loginByNafaz(): Promise<void> {
    const screen = stack.screens.at(-1);
    this.#signOn = NationalSignOn.instance.start();
    const veil = openVeil();
    void this.#signOn.begun.then(() => veil.close());
    const outcome = await this.#signOn.outcome;
    // Whoever has gone on to another screen is left alone.
    if (outcome.kind === 'cancelled' || stack.screens.at(-1) !== screen) return;
    if (outcome.kind === 'signed-on') await save(() => this.goOn(outcome), { failed: sayThatItFailed });
    else sayThatItFailed();
  }

  cancelSignOn(): void {
    this.#signOn?.cancel();
  }

  async userSignUp(): Promise<void> {
    const user = this.form.check();
    if (user) await confirmPhone({ user, isSignUp: true, imageFile: this.form.profileImage });
  }

  private async goOn({ person, signature }: SignedOn): Promise<void> {
    const uid = person.userid && (await UsersRepo.instance.findByNationalNumber(person.userid));
    if (!uid) {
      this.fillIn(person);
      return;
    }
    try {
      await new SignIn(await SignInRepo.instance.getUserToken(uid, signature)).finish();
    } catch (error) {
      identity.signOut();
      throw error;
    }
  }

  private fillIn(person: SignedOn['person']): void {
    this.form = new SignUpForm(person);
    this.showNafazForm = false;
  }

  private clear(): void {
    this.form = new SignUpForm();
    this.showNafazForm = true;
  }
}
