import { AuthService } from '#core/data/AuthService.ts';
import { logIfFails } from '#core/data/logFailure.ts';
import { language } from '#core/localization/language.ts';
import type { AppProviderUser } from '#core/models/AppProviderUser.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { finishSignIn } from '#core/navigation/deepLinks.ts';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { identity } from '#platform/identity.ts';
import { ServiceError } from '#wire/documents.ts';

/** An account to be created, and the profile picture chosen for it. */
interface NewAccount {
  user: AppProviderUser;
  imageFile?: PickedFile | undefined;
}

/**
 * The last steps of every sign-in. If `finish` fails, call it again to continue. After the error `signed-out`, create
 * a new `SignIn` with a new token instead.
 */
export class SignIn {
  private isAuthenticated = false;

  constructor(
    private readonly token: string,
    private readonly newAccount?: NewAccount,
  ) {}

  async finish(): Promise<void> {
    if (!this.isAuthenticated) await identity.signIn(this.token);
    this.isAuthenticated = true;
    const uid = AuthService.instance.signedInUid();
    if (this.newAccount) await createAccount(uid, this.newAccount);
    // `setAppUser` starts `UserWatch`, which signs out every device except the one stored in the account. So store the
    // id of this device first.
    await UsersRepo.instance.setUserDeviceId();
    const user = await UsersRepo.instance.getAppUser(uid);
    if (!user) {
      identity.signOut();
      throw new ServiceError('signed-out', 'There is no account to sign in to.');
    }
    SettingsProvider.instance.setAppUser(user);
    void logIfFails(`users/${uid}`, UsersRepo.instance.updateUserAppLanguage(language.code));
    finishSignIn(user.isBlocked ? '/BlockedUserScreen' : '/HomeScreen');
  }
}

/** Creates the account unless it already exists. An earlier attempt or another phone may have created it. */
async function createAccount(uid: string, { user, imageFile }: NewAccount): Promise<void> {
  const { instance } = UsersRepo;
  if (await instance.getAppUser(uid)) return;
  user.uid = uid;
  if (imageFile) user.userProfileImage ??= await instance.uploadUserProfilePicture(imageFile, uid);
  if (!(await instance.createNewUser(user))) throw new Error('The account could not be stored.');
}
