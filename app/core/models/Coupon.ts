import { number, text, unstored } from './fields.ts';
import { record } from './record.ts';

/** The answer to a coupon code. */
export class Coupon extends record({
  /** "percentage" of the amount to pay, or "fixed" in rials. */
  couponType: text('coupon_type'),
  couponAmount: number('coupon_amount'),
  /** "fail" for a code that is not valid. */
  status: text('status'),
  /** As the person typed it. */
  couponCode: unstored<string>(),
}) {}
