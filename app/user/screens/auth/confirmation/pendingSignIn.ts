// Keeps an unfinished sign-in in `sessionStorage`, because mobile browsers may discard the tab while the user reads the
// SMS with the code. The data is deleted when the user is signed in or cancels. The code itself is never stored.

import { AppProviderUser } from '#core/models/AppProviderUser.ts';
import { Country } from '#core/models/Country.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { editPicture } from '#platform/pictures.ts';
import { tabPreferences } from '#platform/preferences.ts';

export interface PendingSignIn {
  /** Contains the phone number and, for a sign-up, all data of the new account. */
  user: AppProviderUser;
  isSignUp: boolean;
  imageFile?: PickedFile | undefined;
}

/** Larger pictures are scaled down, because `sessionStorage` is limited to about five million characters. */
const maxPictureBytes = 2_000_000;

let latest: PendingSignIn | undefined;

export async function savePendingSignIn(pendingSignIn: PendingSignIn): Promise<void> {
  const { user, isSignUp, imageFile } = pendingSignIn;
  latest = pendingSignIn;
  tabPreferences.set('to_confirm', { user, isSignUp });
  if (!imageFile) return;
  const image = { name: imageFile.name, type: imageFile.type, content: await encodePicture(imageFile) };
  if (latest === pendingSignIn) tabPreferences.set('to_confirm', { user, isSignUp, image });
}

export function clearPendingSignIn(): void {
  latest = undefined;
  tabPreferences.set('to_confirm', undefined);
}

export function readPendingSignIn(): PendingSignIn | undefined {
  const stored = tabPreferences.get('to_confirm');
  if (!stored) return undefined;
  const { user, isSignUp, image } = stored;
  const { nationality, ...values } = user as Partial<AppProviderUser>;
  return {
    user: new AppProviderUser({ ...values, nationality: nationality && new Country(nationality) }),
    isSignUp,
    imageFile: image && new File([decodePicture(image.content)], image.name, { type: image.type }),
  };
}

async function encodePicture(picture: PickedFile): Promise<string> {
  const resized =
    picture.size > maxPictureBytes ? await editPicture(picture, { maxSide: 1200, quality: 0.8 }) : picture;
  const bytes = new Uint8Array(await resized.arrayBuffer());
  return btoa(bytes.reduce((text, byte) => text + String.fromCharCode(byte), ''));
}

const decodePicture = (content: string) => Uint8Array.from(atob(content), (letter) => letter.charCodeAt(0));
