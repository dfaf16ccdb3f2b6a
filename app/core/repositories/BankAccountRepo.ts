// The accounts of the marketplace that fees can be transferred to.

import { BankAccount } from '../models/BankAccount.ts';
import { FirestoreService } from '../services/FirestoreService.ts';

export class BankAccountRepo {
  static readonly instance = new BankAccountRepo();

  getBankAccounts(): Promise<BankAccount[]> {
    return FirestoreService.instance.getCollectionList({
      path: 'bank_account',
      builder: (map) => BankAccount.fromMap(map),
    });
  }
}
