import { decimalNumber, sumText } from './numbers.ts';
import { tr } from './tr.ts';

/** What something costs, as people read it before they decide: "1,250 SAR". */
export const priceText = (price: number) => `${decimalNumber(price)} ${tr('rial')}`;

/** What a home is advertised for. In Arabic that says "ر.س", and other prices say "ريال". */
export const advertisedText = (price = 0) => `${decimalNumber(price)} ${tr('rial_short')}`;

/** What an invoice comes to, such as "1,250.0 SAR". */
export const invoiceText = (sum: number) => `${sumText(sum)} ${tr('rial_short')}`;
