import type { StoredMap } from '#wire/values.ts';
import { type Payment, setPaymentPending } from '../payments.ts';
import type { Trigger } from '../Services.ts';

/** What a person says to have paid with a transfer. */
export function paymentOf(uid: string, transfer: StoredMap): Payment {
  return { uid, paymentCase: `${transfer.payment_case}`, item: `${transfer.orderRef}` };
}

/** What somebody says to have paid waits until the transfer is accepted or refused. */
export const bankTransfers: Trigger = {
  name: 'bankTransfers',
  path: 'users/{uid}/bank_transfer/{transfer}',
  async run(services, { at: { uid = '' }, before, after }) {
    if (!before && after) await setPaymentPending(services, paymentOf(uid, after), true);
  },
};
