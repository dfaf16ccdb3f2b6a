import type { PaymentCase } from '#wire/fees.ts';
import type { TextKey } from '../../localization/texts/keys.ts';

/** An amount to pay, and the item that it is for, such as an order or advertisement. */
export interface Fee {
  /** In riyals, before any discount. */
  amount: number;
  /** Document path of the item to pay for. `getOrderPath` returns it for all kinds of items, not only for orders. */
  itemReference: string;
  paymentCase: PaymentCase;
  /** The number of the item as shown to users, if it has one. */
  itemNumber?: string | undefined;
  /** In riyals. The invoice has a line for the tax, but at present the tax is 0 for all fees. */
  tax?: number | undefined;
  /**
   * Whether an earlier payment for this fee is under review. The payment screen then opens only after the user has
   * agreed to pay again.
   */
  isPending?: boolean | undefined;
}

/**
 * Purchases that are missing from the user's list of unpaid fees. The value is the title of the account page where the
 * user can pay for them instead, or null if there is none.
 */
export const purchasePages: Partial<Record<PaymentCase, TextKey | null>> = {
  SpecialCampaign: 'my_ads',
  SpecialAdsPrices: null,
};

const descriptions: Partial<Record<PaymentCase, string>> = {
  OrderCommission: 'Payment of order commission ',
  CampaignCommission: 'Payment for campaign commission ',
  SpecialCampaign: 'Payment for special campaign ',
};

/** Returns a text that tells the bank what a payment is for, such as "Payment for special campaign 1234". */
export function getReferenceDescription(itemNumber: string | undefined, paymentCase: PaymentCase): string {
  if (paymentCase === 'BecomeInvestor') return 'Order for being investor';
  const description = descriptions[paymentCase];
  return description ? description + (itemNumber ?? '') : 'UNKNOWN';
}
