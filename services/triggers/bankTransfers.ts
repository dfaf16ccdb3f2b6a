import { updateReviewStatus } from '../payments/settlement.ts';
import { paymentFromTransfer } from '../payments/underReview.ts';
import type { Trigger } from '../Services.ts';

/** Marks the fee of a new bank transfer as under review, until the transfer is accepted or refused. */
export const bankTransfers: Trigger = {
  name: 'bankTransfers',
  path: 'users/{uid}/bank_transfer/{transfer}',
  async run({ documents }, { path, before }) {
    if (before) return;
    await documents.transaction(async (documents) => {
      const transfer = await documents.read(path);
      if (transfer) await updateReviewStatus(documents, paymentFromTransfer(path, transfer));
    });
  },
};
