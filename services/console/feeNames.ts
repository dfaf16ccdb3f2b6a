import type { PaymentCase } from '#wire/fees.ts';
import type { Text } from '../serverPages/language.ts';

/** Names of the fees, as the app shows them. */
export const feeNames: Record<PaymentCase, Text> = {
  OrderCommission: { ar: 'عمولة الطلب', en: 'Order commission' },
  OrderPrice: { ar: 'قيمة الطلب', en: 'Price of the order' },
  CampaignCommission: { ar: 'عمولة الإعلان', en: 'Commission on the deal' },
  DeletedCampaignCommission: { ar: 'عمولة الإعلان', en: 'Commission on the deal' },
  SpecialCampaign: { ar: 'رسوم تمييز الإعلان', en: 'Featured ad fee' },
  SponsoredAdsPrice: { ar: 'رسوم الإعلانات المدفوعة', en: 'Paid ad fee' },
  BecomeInvestor: { ar: 'عمولة الاشتراك كمستثمر', en: 'Investor subscription commission' },
  MajorAdsPrices: { ar: 'اشتراك الباقة الأساسية', en: 'Basic package subscription' },
  ProfessionalismAdsPrices: { ar: 'اشتراك الباقة الاحترافية', en: 'Professional package subscription' },
  SpecialAdsPrices: { ar: 'الاشتراك المميز', en: 'Premium subscription' },
  RentAdsPrices: { ar: 'اشتراك إعلانات الإيجار', en: 'Rental ads subscription' },
  SellAdsPrices: { ar: 'اشتراك إعلانات البيع', en: 'Sale ads subscription' },
  AccountVerification: { ar: 'رسوم توثيق الحساب', en: 'Account verification fee' },
};
