// What somebody owes for an item, and whether they can still be charged for it.

import { ServiceError } from '#wire/documents.ts';
import type { StoredMap, Timestamp } from '#wire/values.ts';
import type { Transaction } from '../Services.ts';
import { feeOf, isSameFee, type Payment } from './fees.ts';

/** Fails when there is no such item. */
export async function readItem({ read }: Transaction, { paymentCase, item: path }: Payment): Promise<StoredMap> {
  const { collection } = feeOf(paymentCase);
  const [place, , ...deeper] = path.split('/');
  const item = place === collection && deeper.length === 0 ? await read(path) : undefined;
  if (!item) throw new ServiceError('missing', `There is nothing at "${path}" to pay for.`);
  return item;
}

/** Fails too when it is not theirs to pay. */
export async function readOwed(documents: Transaction, payment: Payment): Promise<StoredMap> {
  const item = await readItem(documents, payment);
  if (!feeOf(payment.paymentCase).owedBy.some((key) => item[key] === payment.uid))
    throw new ServiceError('missing', `There is nothing at "${payment.item}" for them to pay.`);
  return item;
}

/** What the person still owes for the item. */
export async function unpaidMovements(documents: Transaction, payment: Payment) {
  return (await movementsFor(documents, payment)).filter(({ data }) => data.is_paid !== true);
}

/**
 * Fails when nobody can be charged for it any more: it is paid, or what it was for is deleted. `since` is when the payment
 * that is to be charged was begun.
 */
export async function checkOwed(documents: Transaction, payment: Payment, since?: Timestamp): Promise<void> {
  const item = await readOwed(documents, payment);
  if ((await isPaidFor(documents, payment, item)) || (since && (await wasPaidSince(documents, payment, since))))
    throw new ServiceError('paid', 'This is paid already.');
  if (feeOf(payment.paymentCase).isDeleted?.(item))
    throw new ServiceError('deleted', 'What was to be paid for is deleted.');
}

/** Whether they have paid for it and owe nothing more. What is bought without being owed can be bought again. */
async function isPaidFor(documents: Transaction, payment: Payment, item: StoredMap): Promise<boolean> {
  const { becomes, isPaidAtOnce } = feeOf(payment.paymentCase);
  if (!becomes && isPaidAtOnce) return false;
  if (Object.entries(becomes ?? {}).some(([key, value]) => item[key] !== value)) return false;
  const movements = await movementsFor(documents, payment);
  return movements.length > 0 && movements.every(({ data }) => data.is_paid === true);
}

/** Of two payments for the same that were open at once, one was meant. */
async function wasPaidSince({ query }: Transaction, { uid, paymentCase, item }: Payment, since: Timestamp) {
  const payments = await query({
    collection: `users/${uid}/payments`,
    where: [
      { key: 'order_path', is: 'equal', value: item },
      { key: 'paid_time', is: 'greater', value: since },
    ],
  });
  return payments.some(({ data }) => isSameFee(data.payment_case, paymentCase));
}

/** What stands on the person's list for this fee, paid or not. */
export async function movementsFor({ query }: Transaction, { uid, paymentCase, item }: Payment) {
  const movements = await query({
    collection: `users/${uid}/financial_movement`,
    where: [{ key: 'item_reference', is: 'equal', value: item }],
  });
  return movements.filter(({ data }) => isSameFee(data.payment_case, paymentCase));
}
