import type { PaymentCase } from '#wire/fees.ts';
import type { TextKey } from '../../localization/texts/keys.ts';

/** An amount to be paid, and the item it is for. */
export interface Fee {
  /** In riyals, before any discount. */
  amount: number;
  /** Document path of the item, from `getOrderPath`. */
  itemReference: string;
  paymentCase: PaymentCase;
  /** The number of the item that users see, if it has one. */
  itemNumber?: string | undefined;
  /** Only added to the amount if a coupon applies. */
  tax?: number | undefined;
  /**
   * Whether an earlier payment is under review according to its record. The user has then already confirmed
   * that they want to pay again.
   */
  isPending?: boolean | undefined;
}

/**
 * Fees that are not owed until the user pays them, with the name of the account page where they are bought. All other
 * fees are listed among the user's payments until they are paid.
 */
export const purchasePages: Partial<Record<PaymentCase, TextKey | null>> = {
  SpecialCampaign: 'my_ads',
  // No page of the account leads to this purchase.
  SpecialAdsPrices: null,
};

const descriptions: Partial<Record<PaymentCase, string>> = {
  OrderCommission: 'Payment of order commission ',
  CampaignCommission: 'Payment for campaign commission ',
  SpecialCampaign: 'Payment for special campaign ',
};

/** The description of the payment at the bank of the card. `itemNumber` is the number that users see. */
export function getReferenceDescription(itemNumber: string | undefined, paymentCase: PaymentCase): string {
  if (paymentCase === 'BecomeInvestor') return 'Order for being investor';
  const description = descriptions[paymentCase];
  return description ? description + (itemNumber ?? '') : 'UNKNOWN';
}
