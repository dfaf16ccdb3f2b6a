import { decimalNumber, formatAmount } from './numbers.ts';
import { tr } from './tr.ts';

/** Formats the price of a service or a fee, for example "1,250 SAR". */
export const priceText = (price: number) => `${decimalNumber(price)} ${tr('rial')}`;

/** Formats the price of a property. In Arabic, the currency is "ر.س", not "ريال" as in `priceText`. */
export const propertyPriceText = (price = 0) => `${decimalNumber(price)} ${tr('rial_short')}`;

/** Formats an amount on an invoice with one or two decimals: "1,250.0 SAR". */
export const invoiceText = (sum: number) => `${formatAmount(sum)} ${tr('rial_short')}`;
