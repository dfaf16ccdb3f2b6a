// The cards and wallets that a person has saved.

import { PaymentMethod } from '../models/PaymentMethod.ts';
import { AuthService } from '../services/AuthService.ts';
import { FirestorePath } from '../services/FirestorePath.ts';
import { FirestoreService } from '../services/FirestoreService.ts';
import { type Live, unchanging } from '../services/live.ts';

export class PaymentRepo {
  static readonly instance = new PaymentRepo();

  /** Of the signed-in person. A new card has an absent entry until the services have registered it. */
  paymentMethodsStream(): Live<(PaymentMethod | undefined)[]> {
    const uid = AuthService.instance.currentUserUid();
    if (!uid) return unchanging([]);
    return FirestoreService.instance.getCollectionStream({
      path: FirestorePath.paymentMethods(uid),
      builder: (map, id) => {
        const method = PaymentMethod.fromMap(map, id);
        return method?.isComplete ? method : undefined;
      },
    });
  }

  /** The token stands for the card: its number is known to the payment service alone. */
  async addCreditCardPaymentMethod(token: string, ownerName: string): Promise<void> {
    await FirestoreService.instance.addDocument({
      path: FirestorePath.paymentMethods(AuthService.instance.signedInUid()),
      data: { gateway: 'checkout', token, owner_name: ownerName },
    });
  }

  /** Writes the owner and the expiry, as far as the record has them. */
  async updatePaymentMethod({
    uid,
    paymentId,
    data,
  }: {
    uid: string;
    paymentId: string;
    data: PaymentMethod;
  }): Promise<void> {
    const present = Object.entries(data.toMap()).filter(([, value]) => value !== null);
    await FirestoreService.instance.update({
      path: FirestorePath.paymentMethod(uid, paymentId),
      data: Object.fromEntries(present),
    });
  }

  deletePaymentMethod(uid: string, paymentId: string): Promise<void> {
    return FirestoreService.instance.deleteDocument({ path: FirestorePath.paymentMethod(uid, paymentId) });
  }
}
