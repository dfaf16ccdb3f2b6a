import { type PaymentCase, paidIn } from '#wire/fees.ts';

/** The path of what is paid for. */
export function getOrderPath(id: string, paymentCase: PaymentCase): string {
  return `${paidIn[paymentCase]}/${id}`;
}

const descriptions: Partial<Record<PaymentCase, string>> = {
  OrderCommission: 'Payment of order commission ',
  CampaignCommission: 'Payment for campaign commission ',
  SpecialCampaign: 'Payment for special campaign ',
};

/** What the payment is called at the card's bank. The number is the one that people know the item by. */
export function getReferenceDescription(itemNumber: string | undefined, paymentCase: PaymentCase): string {
  if (paymentCase === 'BecomeInvestor') return 'Order for being investor';
  const description = descriptions[paymentCase];
  return description ? description + (itemNumber ?? '') : 'UNKNOWN';
}
