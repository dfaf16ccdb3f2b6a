// What a user owes for an item, and whether they can still be charged for it.

import { ServiceError } from '#wire/documents.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import { isPath } from '../documents/paths.ts';
import type { Transaction } from '../Services.ts';
import { findDebt, findMovements, isPaid } from './debts.ts';
import { feeOf, type Payment } from './fees.ts';

/** Finds the item that a payment is for. Ignores an item whose collection does not match the type of payment. */
export async function findItem({ read }: Transaction, { paymentCase, item: path }: Payment) {
  const { collection } = feeOf(paymentCase);
  const [root, ...ids] = path.split('/');
  return root === collection && ids.length === 1 && isPath(path) ? read(path) : undefined;
}

/** Returns the item that a payment is for. Throws if the item does not exist or another user owes the fee. */
export async function readOwedItem(documents: Transaction, payment: Payment): Promise<StoredMap> {
  const item = await findItem(documents, payment);
  if (item?.[feeOf(payment.paymentCase).debtorKey] !== payment.uid)
    throw new ServiceError('missing', `This user has nothing to pay at "${payment.item}".`);
  return item;
}

/** Throws if the fee can no longer be charged because it is paid or its item was deleted. */
export async function checkOwed(documents: Transaction, payment: Payment): Promise<void> {
  const item = await readOwedItem(documents, payment);
  if (await isPaidFor(documents, payment, item)) throw new ServiceError('paid', 'This has already been paid.');
  if (feeOf(payment.paymentCase).isDeleted?.(item))
    throw new ServiceError('deleted', 'What this payment was for has been deleted.');
}

/**
 * Whether the user has already paid this fee and owes nothing more for it. Repeatable purchases can be paid for again
 * after 24 hours. Before that, a second payment is refused, because it is usually a repeated request.
 */
async function isPaidFor(documents: Transaction, payment: Payment, item: StoredMap) {
  const { changesWhenPaid = {}, isDue, isRepeatable } = feeOf(payment.paymentCase);
  // If the item is not marked as paid, the fee is unpaid. Fees with `isDue` are an exception, because some older orders
  // were paid without being marked. For these fees, only the user's list of fees shows whether they are paid.
  if (!isDue && Object.entries(changesWhenPaid).some(([key, value]) => item[key] !== value)) return false;
  const movements = await findMovements(documents, payment);
  if (findDebt(payment, movements).length > 0) return false;
  const paid = movements.filter(isPaid);
  if (!isRepeatable) return paid.length > 0;
  const dayBefore = (payment.startedAt ?? Timestamp.now()).toMillis() - 24 * 3_600_000;
  return paid.some(({ data: { date_time } }) => date_time instanceof Timestamp && date_time.toMillis() > dayBefore);
}
