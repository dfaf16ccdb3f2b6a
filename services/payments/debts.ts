// Finds the debt that a payment is for. A user can owe several fees for one item: for two deals on an advertisement, or
// for two years of a subscription.

import type { FoundDocument } from '#wire/documents.ts';
import { parsePrice } from '../parsePrice.ts';
import { queryWithOwnWrites } from '../queryWithOwnWrites.ts';
import type { Transaction } from '../Services.ts';
import { feeOf, isSameFee, type Payment } from './fees.ts';

/** Finds all entries for this fee in the user's list of fees, paid or not. */
export async function findMovements(documents: Transaction, { uid, paymentCase, item }: Payment) {
  const movements = await queryWithOwnWrites(documents, {
    collection: `users/${uid}/financial_movement`,
    where: [{ key: 'item_reference', is: 'equal', value: item }],
  });
  return movements.filter(({ data }) => isSameFee(data.payment_case, paymentCase));
}

export const isPaid = ({ data }: FoundDocument) => data.is_paid === true;

/**
 * Returns the unpaid fee whose price is closest to that of the payment, because the price may have changed since the
 * app displayed it. If a fee was recorded more than once, all of its entries are returned.
 */
export function findDebt({ paymentCase, price }: Payment, movements: FoundDocument[]): FoundDocument[] {
  const priceOf = ({ data }: FoundDocument) => parsePrice(data[feeOf(paymentCase).priceKey]) ?? 0;
  const unpaid = movements.filter((movement) => !isPaid(movement));
  const isExact = (movement: FoundDocument) => priceOf(movement) === price;
  // If only a paid fee has exactly this price, the user is paying that fee a second time. Such a payment must not settle
  // a different fee, so return none.
  if (!unpaid.some(isExact) && movements.some(isExact)) return [];
  const [closest] = unpaid
    .map(priceOf)
    .toSorted((one, other) => Math.abs(one - price) - Math.abs(other - price) || one - other);
  return unpaid.filter((movement) => priceOf(movement) === closest);
}
