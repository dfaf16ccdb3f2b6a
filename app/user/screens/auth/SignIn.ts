import { AuthService } from '#core/data/AuthService.ts';
import { inPassing } from '#core/data/logFailure.ts';
import { language } from '#core/localization/language.ts';
import type { AppProviderUser } from '#core/models/AppProviderUser.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { startOverAt } from '#core/navigation/openFromOutside.ts';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { identity } from '#platform/identity.ts';
import { ServiceError } from '#wire/documents.ts';

/** Somebody who makes an account, and the picture that they chose. */
interface Newcomer {
  user: AppProviderUser;
  imageFile?: PickedFile | undefined;
}

/**
 * The end of every sign-in. What has failed is done again by the next call, and nothing twice; after a failure with the
 * code 'signed-out' only a new token helps.
 */
export class SignIn {
  private isBegun = false;

  constructor(
    private readonly token: string,
    private readonly newcomer?: Newcomer,
  ) {}

  async finish(): Promise<void> {
    if (!this.isBegun) await identity.signIn(this.token);
    this.isBegun = true;
    const uid = AuthService.instance.signedInUid();
    if (this.newcomer) await createAccount(uid, this.newcomer);
    // Before the app knows the person: whoever watches their account signs a device out that is not theirs.
    await UsersRepo.instance.setUserDeviceId();
    const user = await UsersRepo.instance.getAppUser(uid);
    if (!user) {
      identity.signOut();
      throw new ServiceError('signed-out', 'There is no account to sign in to.');
    }
    SettingsProvider.instance.setAppUser(user);
    void inPassing(`users/${uid}`, UsersRepo.instance.updateUserAppLanguage(language.code));
    startOverAt(user.isBlocked ? '/BlockedUserScreen' : '/HomeScreen');
  }
}

/** One that is there already stays: the answer to the first try was lost, or another phone was faster. */
async function createAccount(uid: string, { user, imageFile }: Newcomer): Promise<void> {
  const { instance } = UsersRepo;
  if (await instance.getAppUser(uid)) return;
  user.uid = uid;
  if (imageFile) user.userProfileImage ??= await instance.uploadUserProfilePicture(imageFile, uid);
  if (!(await instance.createNewUser(user))) throw new Error('The account could not be stored.');
}
