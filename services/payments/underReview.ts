// What somebody says to have paid, as long as nobody has confirmed it: bank transfers, and cards whose bank wants to look
// at the payment first.

import type { Path } from '#wire/documents.ts';
import { isLeftOpen, isUndecided } from '#wire/payments.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Transaction } from '../Services.ts';
import type { Paid } from './fees.ts';

export function transferIn(path: Path, { payment_case, orderRef, originalAmount, amount }: StoredMap): Paid {
  const [, uid = '', , id = ''] = path.split('/');
  return { uid, id, paymentCase: `${payment_case}`, item: `${orderRef}`, price: Number(originalAmount ?? amount) };
}

/** What the record of a payment is about. */
export function paymentIn(path: Path, { payment_case, order_path, original_amount }: StoredMap): Paid {
  const [, uid = '', , id = ''] = path.split('/');
  return { uid, id, paymentCase: `${payment_case}`, item: `${order_path}`, price: Number(original_amount) };
}

/** All else that the same person says to have paid for the item, be it for this fee or for another. */
export async function othersUnderReview({ query }: Transaction, { uid, id, item }: Paid): Promise<Paid[]> {
  const about = (collection: string, key: string) =>
    query({ collection: `users/${uid}/${collection}`, where: [{ key, is: 'equal', value: item }] });
  const transfers = (await about('bank_transfer', 'orderRef'))
    .filter(({ data }) => isUndecided(data))
    .map(({ path, data }) => transferIn(path, data));
  const payments = (await about('payments', 'order_path'))
    .filter(({ data }) => isLeftOpen(data))
    .map(({ path, data }) => paymentIn(path, data));
  return [...transfers, ...payments].filter((other) => other.id !== id);
}
