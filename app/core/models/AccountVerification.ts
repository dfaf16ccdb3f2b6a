import { number, text, timestamp, transient } from './fields.ts';
import type { PickedFile } from './PickedFile.ts';
import { record } from './record.ts';

/** A user's request to have their account verified. */
export class AccountVerification extends record({
  id: text('id'),
  uid: text('uid'),
  customerName: text('customerName'),
  customerPhone: text('customerPhone'),
  userType: text('user_type'),
  identificationNumber: text('identification_number'),
  /** URLs of the uploaded images. */
  identificationImage: text('identificationImage'),
  certificateImage: text('certificate_image'),
  dateTime: timestamp('date_time'),
  price: number('price'),
  pickedIdentityImage: transient<PickedFile>(),
  /** Only providers have to upload a certificate. */
  pickedCertificateImage: transient<PickedFile>(),
}) {}
