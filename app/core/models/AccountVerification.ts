import { number, text, timestamp, unstored } from './fields.ts';
import type { PickedFile } from './PickedFile.ts';
import { record } from './record.ts';

/** A person's request to have the account verified. */
export class AccountVerification extends record({
  id: text('id'),
  uid: text('uid'),
  customerName: text('customerName'),
  customerPhone: text('customerPhone'),
  userType: text('user_type'),
  identificationNumber: text('identification_number'),
  /** The addresses of the uploaded pictures. */
  identificationImage: text('identificationImage'),
  certificateImage: text('certificate_image'),
  dateTime: timestamp('date_time'),
  price: number('price'),
  pickedIdentityImage: unstored<PickedFile>(),
  /** Providers add one. */
  pickedCertificateImage: unstored<PickedFile>(),
}) {}
