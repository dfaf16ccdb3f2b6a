// Which debt a payment is for. Somebody can owe several for one item: two deals on an advertisement, or two years of a
// subscription.

import type { FoundDocument } from '#wire/documents.ts';
import { findNow } from '../findNow.ts';
import { priceIn } from '../priceIn.ts';
import type { Transaction } from '../Services.ts';
import { feeOf, isSameFee, type Payment } from './fees.ts';

/** What stands on the person's list for this fee, paid or not. */
export async function movementsFor(documents: Transaction, { uid, paymentCase, item }: Payment) {
  const movements = await findNow(documents, {
    collection: `users/${uid}/financial_movement`,
    where: [{ key: 'item_reference', is: 'equal', value: item }],
  });
  return movements.filter(({ data }) => isSameFee(data.payment_case, paymentCase));
}

export const isPaid = ({ data }: FoundDocument) => data.is_paid === true;

/**
 * The unpaid movements whose price is closest to that of the payment: several of one price are one deal that was noted
 * more than once. None when exactly this price was paid before, whatever else is still owed.
 */
export function debtOf({ paymentCase, price }: Payment, movements: FoundDocument[]): FoundDocument[] {
  const priceOf = ({ data }: FoundDocument) => priceIn(data[feeOf(paymentCase).price]) ?? 0;
  const owed = movements.filter((movement) => !isPaid(movement));
  const isExact = (movement: FoundDocument) => priceOf(movement) === price;
  if (!owed.some(isExact) && movements.some(isExact)) return [];
  const [closest] = owed
    .map(priceOf)
    .toSorted((one, other) => Math.abs(one - price) - Math.abs(other - price) || one - other);
  return owed.filter((movement) => priceOf(movement) === closest);
}
