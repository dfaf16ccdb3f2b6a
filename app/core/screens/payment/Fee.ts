import type { PaymentCase } from '../../models/PaymentCase.ts';

/** What is to be paid, and for what. */
export interface Fee {
  /** In riyals, before any discount. */
  amount: number;
  /** The path of the paid item: `getOrderPath`. */
  itemReference: string;
  paymentCase: PaymentCase;
  /** The number that people know the item by, where it has one. */
  itemNumber?: string | undefined;
  /** Is added once a coupon applies. */
  tax?: number | undefined;
  /** An earlier payment is under review, as its record says. Whoever goes on wants to pay all the same. */
  isPending?: boolean | undefined;
}
