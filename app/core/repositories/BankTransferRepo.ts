// Fees that people say to have paid through their bank. Somebody compares them with what has arrived.

import type { BankTransfer } from '../models/BankTransfer.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { AuthService } from '../services/AuthService.ts';
import { FirestorePath } from '../services/FirestorePath.ts';
import { storeNew } from '../services/storeRecord.ts';
import { uploadTo } from '../services/uploads.ts';

export class BankTransferRepo {
  static readonly instance = new BankTransferRepo();

  /** Uploads the receipt and stores the transfer. Answers whether it is stored. */
  async createNewBankTransfer(transfer: BankTransfer): Promise<boolean> {
    const uid = AuthService.instance.currentUserUid();
    const { receiptImage } = transfer;
    if (!uid || !receiptImage) return false;
    return storeNew(FirestorePath.userBankTransfer(uid), transfer, async (id) => ({
      voucherImage: await this.uploadReceiptImage(receiptImage, id, uid),
    }));
  }

  /** Answers the address to store. */
  uploadReceiptImage(file: PickedFile, transferId: string, uid: string): Promise<string> {
    return uploadTo(`${FirestorePath.userBankTransfer(uid)}/${transferId}/images`, file);
  }
}
