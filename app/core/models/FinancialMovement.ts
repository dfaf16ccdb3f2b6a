import { collectionByPaymentCase, PaymentCase } from '#wire/fees.ts';
import { Timestamp } from '#wire/values.ts';
import { anyText, boolean, number, numberOrText, oneOf, text, timestamp } from './fields.ts';
import { record } from './record.ts';

/** A fee that a user owes or has paid. */
export class FinancialMovement extends record({
  /** Includes the prefix: "RL00" for an advertisement, "RO00" for an order, "RS00" for a sponsored ad. */
  itemNumber: anyText('item_number'),
  dateTime: timestamp('date_time').readsAs(Timestamp.now),
  itemPrice: numberOrText('item_price'),
  isPaid: boolean('is_paid').readsAs(false),
  /** Path of the item that the fee is for, such as "orders/abc". */
  itemReference: anyText('item_reference'),
  paymentCase: oneOf('payment_case', PaymentCase).writesNullText(),
  id: anyText('id').orDocumentId(),
  commission: numberOrText('commission'),
  /** Amount that the advertiser keeps: the price minus the commission. */
  netFees: number('net_fees'),
  userType: text('user_type'),
  /** Whether a payment has been made but is not confirmed yet. */
  isPending: boolean('is_pending').readsAs(false).readOnly(),
  /** Amount paid, including payments that are not confirmed yet. Lower than the fee if a coupon was used. */
  paidAmount: number('paid_amount').readOnly(),
}) {
  /** Amount due: the commission for an advertisement, otherwise the price. */
  get amount(): number | undefined {
    return this[this.amountName];
  }

  set amount(amount: number | undefined) {
    this[this.amountName] = amount;
  }

  private get amountName() {
    return this.paymentCase && collectionByPaymentCase[this.paymentCase] === 'campaigns' ? 'commission' : 'itemPrice';
  }
}
