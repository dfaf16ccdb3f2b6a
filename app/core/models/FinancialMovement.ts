import { PaymentCase, paidIn } from '#wire/fees.ts';
import { Timestamp } from '#wire/values.ts';
import { anyText, number, numberOrText, oneOf, text, timestamp, truth } from './fields.ts';
import { record } from './record.ts';

/** A fee that the person owes or has paid. */
export class FinancialMovement extends record({
  /** With its prefix: "RL00" for an advertisement, "RO00" for an order, "RS00" for a sponsored one. */
  itemNumber: anyText('item_number'),
  dateTime: timestamp('date_time').readsAs(Timestamp.now),
  itemPrice: numberOrText('item_price'),
  isPaid: truth('is_paid').readsAs(false),
  /** The path of the paid document. */
  itemReference: anyText('item_reference'),
  paymentCase: oneOf('payment_case', PaymentCase).writesNullText(),
  id: anyText('id').orDocumentId(),
  commission: numberOrText('commission'),
  /** What the advertiser keeps: the price without the commission. */
  netFees: number('net_fees'),
  userType: text('user_type'),
  /** A payment has begun and is not confirmed yet. */
  isPending: truth('is_pending').readsAs(false).onlyRead(),
  /** What was charged, or transferred and is not confirmed yet: with a coupon it is less than the fee. */
  paidAmount: number('paid_amount').onlyRead(),
}) {
  /** What is to be paid: for an advertisement the commission, for all else the price. Absent when nobody has stored it. */
  get amount(): number | undefined {
    return this[this.amountName];
  }

  set amount(amount: number | undefined) {
    this[this.amountName] = amount;
  }

  private get amountName() {
    return this.paymentCase && paidIn[this.paymentCase] === 'campaigns' ? 'commission' : 'itemPrice';
  }
}
