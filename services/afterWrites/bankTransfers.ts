import { setPaymentPending } from '../payments.ts';
import type { Trigger } from '../Services.ts';

/** What somebody says to have paid waits until the transfer is accepted or refused. */
export const bankTransfers: Trigger = {
  name: 'bankTransfers',
  path: 'users/{uid}/bank_transfer/{transfer}',
  async run(services, { at: { uid = '' }, before, after }) {
    if (before || !after) return;
    await setPaymentPending(services, { uid, paymentCase: `${after.payment_case}`, item: `${after.orderRef}` }, true);
  },
};
