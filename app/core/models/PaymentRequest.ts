import type { PaymentCase } from '#wire/fees.ts';

/** Payment details shared by all payment methods. */
export interface PaymentRequest {
  amount: number;
  /** Amount before the discount. */
  originalAmount: number;
  couponCode: string | undefined;
  /** Path of the item that is paid for, such as "orders/abc". */
  orderPath: string;
  paymentCase: PaymentCase;
  reference: string;
}
