// What a payment changes, whichever way somebody pays. It is written together with the word that it is paid.

import type { StoredMap } from '#wire/values.ts';
import { unpaid } from '../afterWrites/movements.ts';
import type { Transaction } from '../Services.ts';
import { feeOf, type Payment, readItem, readOwed, unpaidMovements } from './fees.ts';

export type Paid = Payment & {
  /** Of the payment itself, or of the transfer. */
  id: string;
  /** Before any discount. */
  price: number;
};

/** The money has come. Settling again changes nothing. */
export async function settlePayment(documents: Transaction, payment: Paid): Promise<void> {
  const { uid, paymentCase, id, item: path } = payment;
  const { becomes, isPaidAtOnce } = feeOf(paymentCase);
  const item = await readItem(documents, payment);
  const owed = await unpaidMovements(documents, payment);
  if (becomes) await documents.write({ kind: 'update', path, data: { ...becomes, is_pending: false } });
  if (paymentCase === 'AccountVerification')
    await documents.write({ kind: 'update', path: `users/${item.uid}`, data: { verification_in_progress: true } });
  for (const { path } of owed)
    await documents.write({ kind: 'update', path, data: { is_paid: true, is_pending: false } });

  const movement = `users/${uid}/financial_movement/${id}`;
  if (isPaidAtOnce && !owed.length && !(await documents.read(movement)))
    await documents.write({ kind: 'replace', path: movement, data: paidAtOnce(payment, item) });
}

function paidAtOnce({ id, paymentCase, item: path, price }: Paid, item: StoredMap): StoredMap {
  const fee = { id, paymentCase, item: path };
  const movement =
    feeOf(paymentCase).price === 'commission'
      ? { ...unpaid({ ...fee, number: item.campaign_number, price: 0 }), commission: price }
      : unpaid({ ...fee, price });
  return { ...movement, is_paid: true };
}

/** Somebody says to have paid what they owe, or it turned out otherwise. Nobody says so of what others owe. */
export async function setPaymentPending(documents: Transaction, payment: Payment, isPending: boolean): Promise<void> {
  await readOwed(documents, payment);
  const data = { is_pending: isPending };
  if (feeOf(payment.paymentCase).becomes) await documents.write({ kind: 'update', path: payment.item, data });
  for (const { path } of await unpaidMovements(documents, payment))
    await documents.write({ kind: 'update', path, data });
}
