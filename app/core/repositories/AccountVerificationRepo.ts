// Users' requests to have their account verified. An administrator reviews a request after its fee is paid.

import { Timestamp } from '#wire/values.ts';
import { AuthService } from '../data/AuthService.ts';
import { applicationType } from '../data/applicationType.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import { type OnProgress, shareProgress } from '../data/progress.ts';
import { tryStoreRecord } from '../data/storeRecord.ts';
import { uploadTo } from '../data/uploads.ts';
import type { AccountVerification } from '../models/AccountVerification.ts';
import type { PickedFile } from '../models/PickedFile.ts';

export class AccountVerificationRepo {
  static readonly instance = new AccountVerificationRepo();

  /** Returns the verification price in riyals. Throws if none is configured. */
  async getPrice(): Promise<number> {
    const price = await FirestoreService.instance.getDocumentSnapshot({
      path: 'configurations/account_authentication',
      builder: (map) => map?.price,
    });
    if (typeof price !== 'number') throw new TypeError('No price is configured for the verification.');
    return price;
  }

  /** Uploads an image and returns its URL. "verfication" has to stay misspelled, because existing paths contain it. */
  uploadImage(file: PickedFile, requestId: string, uid: string, progress?: OnProgress): Promise<string> {
    return uploadTo(`users/${uid}/verfication/${requestId}/images`, file, progress);
  }

  /** Uploads the picked images and stores the request for the signed-in user. Returns whether it was stored. */
  async verifyAccount(verification: AccountVerification, progress?: OnProgress): Promise<boolean> {
    const uid = AuthService.instance.currentUserUid();
    const { pickedIdentityImage: identity, pickedCertificateImage: certificate } = verification;
    const needsCertificate = applicationType() === 'provider';
    if (!uid || !identity || (needsCertificate && !certificate)) return false;
    const [identityProgress, certificateProgress] = shareProgress(progress, [
      identity.size,
      needsCertificate ? (certificate?.size ?? 0) : 0,
    ]);
    return tryStoreRecord('verification', verification, {
      prepare: async (id) => ({
        uid,
        identificationImage: await this.uploadImage(identity, id, uid, identityProgress),
        ...(needsCertificate &&
          certificate && { certificateImage: await this.uploadImage(certificate, id, uid, certificateProgress) }),
      }),
      initialValues: async () => ({ dateTime: Timestamp.now() }),
    });
  }
}
