import { updateReviewStatus } from '../payments/settlement.ts';
import { paymentFromTransfer } from '../payments/underReview.ts';
import type { Trigger } from '../Services.ts';

/** When a user reports a bank transfer for a fee, marks the fee as under review. */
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
