// Fees that users report as paid by bank transfer. An administrator checks whether the money has arrived.

import { AuthService } from '../data/AuthService.ts';
import { FirestorePath } from '../data/FirestorePath.ts';
import type { OnProgress } from '../data/progress.ts';
import { tryStoreRecord } from '../data/storeRecord.ts';
import { uploadTo } from '../data/uploads.ts';
import type { BankTransfer } from '../models/BankTransfer.ts';
import type { PickedFile } from '../models/PickedFile.ts';

export class BankTransferRepo {
  static readonly instance = new BankTransferRepo();

  /** Uploads the receipt and stores the transfer. Returns whether it was stored. */
  async createNewBankTransfer(transfer: BankTransfer, progress?: OnProgress): Promise<boolean> {
    const uid = AuthService.instance.currentUserUid();
    const { receiptImage } = transfer;
    if (!uid || !receiptImage) return false;
    return tryStoreRecord(FirestorePath.userBankTransfer(uid), transfer, {
      prepare: async (id) => ({ voucherImage: await this.uploadReceiptImage(receiptImage, id, uid, progress) }),
      createsNewOnChange: true,
    });
  }

  /** Uploads the image and returns its URL. */
  uploadReceiptImage(file: PickedFile, transferId: string, uid: string, progress?: OnProgress): Promise<string> {
    return uploadTo(`${FirestorePath.userBankTransfer(uid)}/${transferId}/images`, file, progress);
  }
}
