// What a payment changes, whichever way somebody pays. It is written together with the word that it is paid.

import { isSameFee } from '#wire/payments.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Transaction } from '../Services.ts';
import { feeOf, type Paid, unpaid } from './fees.ts';
import { movementsFor, readItem, readOwed, unpaidMovements } from './owed.ts';
import { othersUnderReview } from './underReview.ts';

/** The money has come. Settling again changes nothing. */
export async function settlePayment(documents: Transaction, payment: Paid): Promise<void> {
  const { uid, paymentCase, id, item: path } = payment;
  const { becomes, isPaidAtOnce } = feeOf(paymentCase);
  const item = await readItem(documents, payment);
  const movements = await movementsFor(documents, payment);
  const owed = movements.filter(({ data }) => data.is_paid !== true);
  if (becomes) {
    const is_pending = (await othersUnderReview(documents, payment)).length > 0;
    await documents.write({ kind: 'update', path, data: { ...becomes, is_pending } });
  }
  if (paymentCase === 'AccountVerification')
    await documents.write({ kind: 'update', path: `users/${item.uid}`, data: { verification_in_progress: true } });
  for (const { path } of owed)
    await documents.write({ kind: 'update', path, data: { is_paid: true, is_pending: false } });

  // The fee may have left the list meanwhile, or it never stood there.
  const isListed = (isPaidAtOnce ? owed : movements).length > 0;
  const movement = `users/${uid}/financial_movement/${id}`;
  if (!isListed && !(await documents.read(movement)))
    await documents.write({ kind: 'replace', path: movement, data: paidMovement(payment, item) });
}

function paidMovement({ id, paymentCase, item: path, price }: Paid, item: StoredMap): StoredMap {
  const { price: priceKey, number = '' } = feeOf(paymentCase);
  const fee = { id, paymentCase, item: path, number: item[number] };
  const movement =
    priceKey === 'commission' ? { ...unpaid({ ...fee, price: 0 }), commission: price } : unpaid({ ...fee, price });
  return { ...movement, is_paid: true };
}

/**
 * Somebody says to have paid what they owe, or it turned out otherwise; then the fee and its item still wait for whatever
 * else was paid for them. Nobody says so of what others owe.
 */
export async function setPaymentPending(documents: Transaction, payment: Paid, isPending: boolean): Promise<void> {
  await readOwed(documents, payment);
  const waiting = await othersUnderReview(documents, payment);
  if (isPending) waiting.push(payment);
  if (feeOf(payment.paymentCase).becomes)
    await documents.write({ kind: 'update', path: payment.item, data: { is_pending: waiting.length > 0 } });
  const is_pending = waiting.some(({ paymentCase }) => isSameFee(paymentCase, payment.paymentCase));
  for (const { path } of await unpaidMovements(documents, payment))
    await documents.write({ kind: 'update', path, data: { is_pending } });
}
