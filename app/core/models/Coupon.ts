import { number, text, transient } from './fields.ts';
import { record } from './record.ts';

/** Response to checking a coupon code. */
export class Coupon extends record({
  /** "percentage" if `couponAmount` is a percentage, "fixed" if it is in riyals. */
  couponType: text('coupon_type'),
  couponAmount: number('coupon_amount'),
  /** "success", or "fail" if the code is not valid. */
  status: text('status'),
  /** The code as typed by the user. */
  couponCode: transient<string>(),
}) {}
