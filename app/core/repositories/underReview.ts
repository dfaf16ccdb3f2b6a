// What somebody says to have paid, as long as nobody has confirmed it.

import type { Path } from '#wire/documents.ts';
import { isLeftOpen, isSameFee, isUndecided } from '#wire/payments.ts';
import type { StoredMap } from '#wire/values.ts';
import { AuthService } from '../data/AuthService.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import { FirestoreService } from '../data/FirestoreService.ts';
import type { PaymentCase } from '../models/PaymentCase.ts';

/** Whether a transfer or a payment of the signed-in person for this fee waits for somebody to look at it. */
export async function isUnderReview(itemReference: Path, paymentCase: PaymentCase): Promise<boolean> {
  const uid = AuthService.instance.signedInUid();
  const find = (path: Path, key: string, isOpen: (map: StoredMap) => boolean) =>
    FirestoreService.instance.getCollectionListWithCondition({
      path,
      builder: (map = {}) => (isSameFee(map.payment_case, paymentCase) && isOpen(map) ? map : undefined),
      queryBuilder: (query) => query.where(key, 'equal', itemReference),
    });
  const found = await Promise.all([
    find(FirestorePath.userBankTransfer(uid), 'orderRef', isUndecided),
    find(FirestorePath.payments(uid), 'order_path', isLeftOpen),
  ]);
  return found.flat().length > 0;
}
