import type { Path } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Paid } from './settlement.ts';

/** What a person says to have paid with a bank transfer. */
export function transferIn(path: Path, { payment_case, orderRef, originalAmount, amount }: StoredMap): Paid {
  const [, uid = '', , id = ''] = path.split('/');
  return { uid, id, paymentCase: `${payment_case}`, item: `${orderRef}`, price: Number(originalAmount ?? amount) };
}
