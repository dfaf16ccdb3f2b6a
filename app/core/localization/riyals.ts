import { decimalNumber, formatAmount } from './numbers.ts';
import { tr } from './tr.ts';

/** Formats a price that is shown before the payment, for example "1,250 SAR". */
export const priceText = (price: number) => `${decimalNumber(price)} ${tr('rial')}`;

/**
 * Formats the price of an advertised property. In Arabic, the currency is abbreviated to "ر.س" here, while other prices
 * are shown with "ريال".
 */
export const propertyPriceText = (price = 0) => `${decimalNumber(price)} ${tr('rial_short')}`;

/** Formats the total of an invoice, for example "1,250.0 SAR". */
export const invoiceText = (sum: number) => `${formatAmount(sum)} ${tr('rial_short')}`;
