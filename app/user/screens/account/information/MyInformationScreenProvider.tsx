import { makeAutoObservable, observableRef } from 'mobx';
import { AuthService } from '#core/data/AuthService.ts';
import { tr } from '#core/localization/tr.ts';
import { AppProviderUser } from '#core/models/AppProviderUser.ts';
import type { AppUser } from '#core/models/AppUser.ts';
import { customPicture } from '#core/models/defaultPictures.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { ProviderRepo } from '#core/repositories/ProviderRepo.ts';
import { UsersRepo } from '#core/repositories/UsersRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { save } from '#core/services/save.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { isEmailOrNone, isName } from '#core/widgets/profile/personalDetails.ts';

export type Details = Pick<AppUser, 'fullName' | 'email' | 'nationality' | 'profileType' | 'licenceId'>;

/** Unsaved changes to the signed-in user's details. The rest of the app sees them only after they were stored. */
export class MyInformationScreenProvider {
  private changedDetails: Partial<Details> = {};
  pickedImage: PickedFile | undefined;
  private isPictureCleared = false;
  readonly #close: () => void;

  constructor(close: () => void) {
    this.#close = close;
    makeAutoObservable<this, 'changedDetails'>(
      this,
      { pickedImage: observableRef, changedDetails: observableRef },
      { autoBind: true },
    );
  }

  get details(): Partial<Details> {
    const { fullName, email, nationality, profileType, licenceId } = SettingsProvider.instance.appUser ?? {};
    return { fullName, email, nationality, profileType, licenceId, ...this.changedDetails };
  }

  /** URL of the stored picture. Absent if there is none, or if the user has removed it in this form. */
  get profileImageUrl(): string | undefined {
    return this.isPictureCleared ? undefined : customPicture(SettingsProvider.instance.appUser?.userProfileImage);
  }

  change(values: Partial<Details>): void {
    this.changedDetails = { ...this.changedDetails, ...values };
  }

  /** Replaces the picture, or removes it if `image` is undefined. */
  changeImage(image: PickedFile | undefined): void {
    this.pickedImage = image;
    this.isPictureCleared = image === undefined;
  }

  /** Returns whether the changes were stored. */
  async updateUserInformation(): Promise<boolean> {
    const { fullName = '', email = '' } = this.details;
    if (!isName(fullName) || !isEmailOrNone(email)) return false;
    return save(this.store, {
      onSaved: () =>
        FeedbackService.instance.showMessage({
          kind: 'done',
          header: <Icon name="states/success" color="action" />,
          title: tr('info_was_updated'),
          button: tr('okey'),
          onButtonClick: this.#close,
        }),
    });
  }

  private async store(): Promise<boolean> {
    const uid = AuthService.instance.signedInUid();
    // The form shows an account without a type as a personal account, so store this type.
    const values: Partial<AppUser> = { profileType: this.details.profileType ?? 'user', ...this.changedDetails };
    for (const key of ['fullName', 'email'] as const) if (key in values) values[key] = values[key]?.trim();
    if (this.pickedImage)
      values.userProfileImage = await UsersRepo.instance.uploadUserProfilePicture(this.pickedImage, uid);
    else if (this.isPictureCleared) values.userProfileImage = '';

    const isStored = await ProviderRepo.instance.updateProviderData(new AppProviderUser({ uid, ...values }));
    if (isStored) SettingsProvider.instance.applyStoredValues(uid, values);
    return isStored;
  }
}
