import { PaymentCase } from '#wire/fees.ts';
import { Timestamp } from '#wire/values.ts';
import { PaymentTypeP1, PaymentTypeP2 } from './enumerations.ts';
import { integer, number, oneOf, text, timestamp, unstored } from './fields.ts';
import type { PickedFile } from './PickedFile.ts';
import { record } from './record.ts';

/** A fee that the person says to have paid by bank transfer, with the receipt. */
export class BankTransfer extends record({
  id: text('id'),
  phoneNumber: text('phone_num'),
  fullName: text('full_name'),
  transferReason: text('transfer_reason'),
  paymentType1: oneOf('payment_typ1', PaymentTypeP1).writesNullText(),
  paymentType2: oneOf('payment_typ2', PaymentTypeP2).writesNullText(),
  voucherImage: text('voucher_image'),
  paymentCase: oneOf('payment_case', PaymentCase).writesNullText(),
  /** The path of the paid document. */
  orderRef: text('orderRef'),
  amount: number('amount'),
  /** Before the coupon. */
  originalAmount: number('originalAmount'),
  coupon: text('coupon'),
  /** 0 when the bank's reference is no number, or a longer one. */
  referenceNumber: integer('referenceNum'),
  /** As the bank writes it. */
  reference: text('reference').leftOutWhenAbsent(),
  currency: text('currency').or('SAR'),
  dateTime: timestamp('date_time').writesAs(Timestamp.now),
  receiptImage: unstored<PickedFile>(),
}) {}
