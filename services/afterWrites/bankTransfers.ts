import { setPaymentPending } from '../payments/settlement.ts';
import { transferIn } from '../payments/transfers.ts';
import type { Trigger } from '../Services.ts';

/** What somebody says to have paid waits until the transfer is accepted or refused. */
export const bankTransfers: Trigger = {
  name: 'bankTransfers',
  path: 'users/{uid}/bank_transfer/{transfer}',
  async run({ documents }, { path, before, after }) {
    if (before || !after) return;
    await documents.transaction((documents) => setPaymentPending(documents, transferIn(path, after), true));
  },
};
