import { isUndecided } from '#wire/payments.ts';
import { setPaymentPending } from '../payments/settlement.ts';
import { transferIn } from '../payments/underReview.ts';
import type { Trigger } from '../Services.ts';

/** What somebody says to have paid waits until the transfer is accepted or refused. */
export const bankTransfers: Trigger = {
  name: 'bankTransfers',
  path: 'users/{uid}/bank_transfer/{transfer}',
  async run({ documents }, { path, before }) {
    if (before) return;
    await documents.transaction(async (documents) => {
      const transfer = await documents.read(path);
      // Somebody may have been faster on the console.
      if (transfer && isUndecided(transfer)) await setPaymentPending(documents, transferIn(path, transfer), true);
    });
  },
};
