// Fees that people say to have paid through their bank. Somebody compares them with what has arrived.

import type { BankTransfer } from '../models/BankTransfer.ts';
import type { PickedFile } from '../models/PickedFile.ts';
import { AuthService } from '../services/AuthService.ts';
import { FirestorePath } from '../services/FirestorePath.ts';
import { FirestoreService } from '../services/FirestoreService.ts';
import { logFailure } from '../services/logFailure.ts';
import { uploadTo } from '../services/uploads.ts';

export class BankTransferRepo {
  static readonly instance = new BankTransferRepo();

  /** Uploads the receipt and stores the transfer. Answers whether it is stored; if not, the record is as it was. */
  async createNewBankTransfer(transfer: BankTransfer): Promise<boolean> {
    const uid = AuthService.instance.currentUserUid();
    const { receiptImage } = transfer;
    if (!uid || !receiptImage) return false;
    const reference = FirestoreService.instance.getNewDocumentReference(FirestorePath.userBankTransfer(uid));
    const { id, path } = reference;
    try {
      const voucherImage = await this.uploadReceiptImage(receiptImage, id, uid);
      await reference.set(transfer.copy({ id, voucherImage }).toMap());
      Object.assign(transfer, { id, voucherImage });
      return true;
    } catch (error) {
      logFailure(path, error);
      return false;
    }
  }

  /** Answers the address to store. */
  uploadReceiptImage(file: PickedFile, transferId: string, uid: string): Promise<string> {
    return uploadTo(`${FirestorePath.userBankTransfer(uid)}/${transferId}/images`, file);
  }
}
