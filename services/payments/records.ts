// The record of each payment, which the app watches: "Pending" until the bank has decided.

import { failedAs, type Path, ServiceError } from '#wire/documents.ts';
import { type StoredMap, Timestamp } from '#wire/values.ts';
import type { Transaction } from '../Services.ts';
import { codes } from './bankCodes.ts';
import { isPaidFor, type Paid, type Payment, readOwed } from './fees.ts';
import { checkSums, type Sums } from './prices.ts';
import { setPaymentPending, settlePayment } from './settlement.ts';
import { isLeftOpen, paymentIn } from './underReview.ts';

export type Charge = Payment & Sums & { reference: string; way: 'card' | 'apple_pay' | 'coupon' };

export function recordOf(charge: Charge, status: 'Pending' | 'Success'): StoredMap {
  return {
    status,
    amount: charge.amount,
    original_amount: charge.original,
    currency: 'SAR',
    payment_case: charge.paymentCase,
    order_path: charge.item,
    reference: charge.reference,
    coupon: charge.coupon ?? null,
    way: charge.way,
    response_code: null,
    date_time: Timestamp.now(),
  };
}

export const recordPath = (uid: string, id: string) => `users/${uid}/payments/${id}`;

/** Stores a payment that the bank is to be asked for, and answers its path. Refuses what nobody could mean. */
export async function beginPayment(documents: Transaction, id: string, charge: Charge): Promise<Path> {
  const { amount, original } = charge;
  if (![amount, original].every((sum) => Number.isFinite(sum) && sum > 0))
    throw new ServiceError('invalid', 'There is nothing to pay.');
  await readOwed(documents, charge);
  if (await isPaidFor(documents, charge)) throw new ServiceError('paid', 'This is paid already.');
  await checkSums(documents, charge, charge);
  const path = recordPath(charge.uid, id);
  await documents.write({ kind: 'replace', path, data: recordOf(charge, 'Pending') });
  return path;
}

/** The money has come, and settles what it was for. Answers whether the payment was still open and is paid now. */
export async function acceptPayment(documents: Transaction, path: Path): Promise<boolean> {
  const record = await documents.read(path);
  if (record?.status !== 'Pending') return false;
  try {
    await settlePayment(documents, paymentIn(path, record));
  } catch (error) {
    // Nobody pays for what has been deleted meanwhile.
    if (!failedAs(error, 'missing')) throw error;
    await writeDeclined(documents, path, codes.invalidTransaction);
    return false;
  }
  await documents.write({ kind: 'update', path, data: { status: 'Success', response_code: null } });
  return true;
}

/** Answers whether the payment was still open. */
export async function declinePayment(documents: Transaction, path: Path, code: string): Promise<boolean> {
  const record = await documents.read(path);
  if (record?.status !== 'Pending') return false;
  if (isLeftOpen(record)) await endWaiting(documents, paymentIn(path, record));
  await writeDeclined(documents, path, code);
  return true;
}

/** The bank wants to look at it first. What it pays for waits as well. */
export async function leavePaymentOpen(documents: Transaction, path: Path): Promise<void> {
  const record = await documents.read(path);
  if (record?.status !== 'Pending' || isLeftOpen(record)) return;
  await setPaymentPending(documents, paymentIn(path, record), true);
  await documents.write({ kind: 'update', path, data: { response_code: codes.inProgress } });
}

/** What nobody can pay for any more waits for nothing. */
export async function endWaiting(documents: Transaction, payment: Paid): Promise<void> {
  await setPaymentPending(documents, payment, false).catch((error) => {
    if (!failedAs(error, 'missing')) throw error;
  });
}

async function writeDeclined(documents: Transaction, path: Path, code: string): Promise<void> {
  const notification = { actions: [{ response_code: code }] };
  await documents.write(
    { kind: 'replace', path: `${path}/gateway_notifications/${code}`, data: notification },
    { kind: 'update', path, data: { status: 'Declined', response_code: code } },
  );
}
