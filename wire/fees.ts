// Fees that users pay to the marketplace. The app and the services both use these definitions.

/** Collection of the item that is paid for. For a subscription, the item is the document of the user who pays. */
export const collectionByPaymentCase = {
  OrderCommission: 'orders',
  OrderPrice: 'orders',
  CampaignCommission: 'campaigns',
  DeletedCampaignCommission: 'campaigns',
  SpecialCampaign: 'campaigns',
  SponsoredAdsPrice: 'sponsored_ads',
  BecomeInvestor: 'users',
  MajorAdsPrices: 'users',
  ProfessionalismAdsPrices: 'users',
  SpecialAdsPrices: 'users',
  RentAdsPrices: 'users',
  SellAdsPrices: 'users',
  AccountVerification: 'verification',
} as const;

/** What a payment is for. These names are also stored and sent to the services. */
export type PaymentCase = keyof typeof collectionByPaymentCase;
export const PaymentCase = Object.keys(collectionByPaymentCase) as PaymentCase[];

/** Returns the document path of the item that is paid for, such as an order or an advertisement. */
export const getOrderPath = (id: string, paymentCase: PaymentCase): string =>
  `${collectionByPaymentCase[paymentCase]}/${id}`;

/** Document and key of the price, for fees with the same price for all users. */
export const priceLocations: { [Case in PaymentCase]?: { path: string; key: string } } = {
  SpecialCampaign: { path: 'configurations/campaign_settings', key: 'special' },
  SpecialAdsPrices: { path: 'configurations/ads_prices/offices_companies/special', key: 'price' },
};

/** Types of paid ads, each with the key of its price per day. */
export const dayPriceKeys = { Vip: 'vip_day_price', TopMap: 'top_map_day_price', OnMap: 'on_map_day_price' } as const;
export type SponsoredAdsType = keyof typeof dayPriceKeys;
export const SponsoredAdsType = Object.keys(dayPriceKeys) as SponsoredAdsType[];
