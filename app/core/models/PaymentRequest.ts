import type { PaymentCase } from '#wire/fees.ts';

/** What a payment asks for, whichever way it goes. */
export interface PaymentRequest {
  amount: number;
  /** Before the discount. */
  originalAmount: number;
  couponCode: string | undefined;
  /** The path of the paid item. */
  orderPath: string;
  paymentCase: PaymentCase;
  reference: string;
}
