// Finds the debt that a payment is for. A user can owe several fees for one item: for two deals on an advertisement, or
// for two years of a subscription.

import type { FoundDocument } from '#wire/documents.ts';
import { parsePrice } from '../parsePrice.ts';
import { queryWithOwnWrites } from '../queryWithOwnWrites.ts';
import type { Transaction } from '../Services.ts';
import { feeOf, isSameFee, type Payment } from './fees.ts';

/** The user's movements for this fee, paid or not. */
export async function findMovements(documents: Transaction, { uid, paymentCase, item }: Payment) {
  const movements = await queryWithOwnWrites(documents, {
    collection: `users/${uid}/financial_movement`,
    where: [{ key: 'item_reference', is: 'equal', value: item }],
  });
  return movements.filter(({ data }) => isSameFee(data.payment_case, paymentCase));
}

export const isPaid = ({ data }: FoundDocument) => data.is_paid === true;

/**
 * The unpaid movements whose price is closest to that of the payment. Several movements with the same price are one
 * deal that was recorded more than once. Returns nothing if a fee with exactly this price is already paid and none is
 * owed, even if the user owes other fees.
 */
export function findDebt({ paymentCase, price }: Payment, movements: FoundDocument[]): FoundDocument[] {
  const priceOf = ({ data }: FoundDocument) => parsePrice(data[feeOf(paymentCase).priceKey]) ?? 0;
  const unpaid = movements.filter((movement) => !isPaid(movement));
  const isExact = (movement: FoundDocument) => priceOf(movement) === price;
  if (!unpaid.some(isExact) && movements.some(isExact)) return [];
  const [closest] = unpaid
    .map(priceOf)
    .toSorted((one, other) => Math.abs(one - price) - Math.abs(other - price) || one - other);
  return unpaid.filter((movement) => priceOf(movement) === closest);
}
