import { PaymentCase } from '#wire/fees.ts';
import { Timestamp } from '#wire/values.ts';
import { PaymentTypeP1, PaymentTypeP2 } from './enumerations.ts';
import { integer, number, oneOf, text, timestamp, transient } from './fields.ts';
import type { PickedFile } from './PickedFile.ts';
import { record } from './record.ts';

/** A bank transfer that a user reports as payment of a fee, with the receipt. */
export class BankTransfer extends record({
  id: text('id'),
  phoneNumber: text('phone_num'),
  fullName: text('full_name'),
  transferReason: text('transfer_reason'),
  paymentType1: oneOf('payment_typ1', PaymentTypeP1).writesNullText(),
  paymentType2: oneOf('payment_typ2', PaymentTypeP2).writesNullText(),
  voucherImage: text('voucher_image'),
  paymentCase: oneOf('payment_case', PaymentCase).writesNullText(),
  /** Path of the item that the fee is for, such as "orders/abc". */
  orderRef: text('orderRef'),
  amount: number('amount'),
  /** Amount before the coupon discount. */
  originalAmount: number('originalAmount'),
  coupon: text('coupon'),
  /** `reference` as a number. 0 if it contains letters or is too long for an exact number. */
  referenceNumber: integer('referenceNum'),
  /** The bank's reference for the transfer, as typed by the user but with Latin digits. */
  reference: text('reference').omitIfAbsent(),
  currency: text('currency').or('SAR'),
  dateTime: timestamp('date_time').writesAs(Timestamp.now),
  receiptImage: transient<PickedFile>(),
}) {}
