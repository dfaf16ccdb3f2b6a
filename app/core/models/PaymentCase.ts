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
