// What people pay the marketplace for, as far as the app and the services must agree on it.

/** Where it is stored, by the name of the payment case. A subscription is paid for at the person's own document. */
export const paidIn = {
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

/** What a payment is for. The name is stored and sent as it is. */
export type PaymentCase = keyof typeof paidIn;
export const PaymentCase = Object.keys(paidIn) as PaymentCase[];

/** The path of what is paid for. */
export const getOrderPath = (id: string, paymentCase: PaymentCase): string => `${paidIn[paymentCase]}/${id}`;

/** Where the price of it stands, if that is the same for everybody. */
export const listedPrices: { [Case in PaymentCase]?: { path: string; key: string } } = {
  SpecialCampaign: { path: 'configurations/campaign_settings', key: 'special' },
  SpecialAdsPrices: { path: 'configurations/ads_prices/offices_companies/special', key: 'price' },
};

/** The kinds of paid ads, each with the key of what a day of it costs. */
export const dayPrices = { Vip: 'vip_day_price', TopMap: 'top_map_day_price', OnMap: 'on_map_day_price' } as const;
export type SponsoredAdsType = keyof typeof dayPrices;
export const SponsoredAdsType = Object.keys(dayPrices) as SponsoredAdsType[];
