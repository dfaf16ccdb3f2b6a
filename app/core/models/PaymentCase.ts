/** What a payment is for. The name is stored and sent as it is. */
export const PaymentCase = [
  'OrderCommission',
  'OrderPrice',
  'CampaignCommission',
  'DeletedCampaignCommission',
  'SpecialCampaign',
  'SponsoredAdsPrice',
  'BecomeInvestor',
  'MajorAdsPrices',
  'ProfessionalismAdsPrices',
  'SpecialAdsPrices',
  'RentAdsPrices',
  'SellAdsPrices',
  'AccountVerification',
] as const;
export type PaymentCase = (typeof PaymentCase)[number];

const collections: Partial<Record<PaymentCase, string>> = {
  OrderCommission: 'orders',
  OrderPrice: 'orders',
  CampaignCommission: 'campaigns',
  DeletedCampaignCommission: 'campaigns',
  SpecialCampaign: 'campaigns',
  SponsoredAdsPrice: 'sponsored_ads',
  AccountVerification: 'verification',
};

/** The path of what is paid for. A subscription is paid for at the person's own document. */
export function getOrderPath(id: string, paymentCase: PaymentCase): string {
  return `${collections[paymentCase] ?? 'users'}/${id}`;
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
