import { makeAutoObservable, observableRef } from 'mobx';
import type { Progress } from '../../../data/progress.ts';
import { getEnglishNumbersFromArabic } from '../../../localization/numbers.ts';
import { internationalPhone } from '../../../localization/phoneNumbers.ts';
import type { TextKey } from '../../../localization/texts/keys.ts';
import { tr } from '../../../localization/tr.ts';
import { BankTransfer } from '../../../models/BankTransfer.ts';
import type { PaymentTypeP1, PaymentTypeP2 } from '../../../models/enumerations.ts';
import type { PickedFile } from '../../../models/PickedFile.ts';
import { AdsPricesRepo } from '../../../repositories/AdsPricesRepo.ts';
import { BankTransferRepo } from '../../../repositories/BankTransferRepo.ts';
import { FeedbackService } from '../../../services/FeedbackService.tsx';
import { SettingsProvider } from '../../../services/SettingsProvider.ts';
import { save } from '../../../services/save.tsx';
import { Icon } from '../../../widgets/icons/Icon.tsx';
import { Reading } from '../../../widgets/Reading.ts';
import type { EntryPaymentScreenProvider } from '../EntryPaymentScreenProvider.ts';

export type TransferError = 'phone' | 'name' | 'reason' | 'reference' | 'type' | 'receipt' | 'agreement';

/** What the person says of a transfer. */
export class TransferInfoProvider {
  phone: string;
  name: string;
  reason = '';
  reference = '';
  paymentType1: PaymentTypeP1 | undefined;
  paymentType2: PaymentTypeP2 | undefined;
  receipt: PickedFile | undefined;
  isAgreed = false;
  /** Each shows once it is known; nobody waits for them. */
  readonly packages = new Reading(() => AdsPricesRepo.instance.getOfficesCompanies());
  #transfer = new BankTransfer();
  readonly #payment: EntryPaymentScreenProvider;

  constructor(payment: EntryPaymentScreenProvider) {
    this.#payment = payment;
    const { phoneNumber = '', fullName = '' } = SettingsProvider.instance.appUser ?? {};
    this.phone = phoneNumber;
    this.name = fullName;
    makeAutoObservable(this, { receipt: observableRef, packages: false }, { autoBind: true });
  }

  start(): void {
    void this.packages.start();
  }

  choose(types: Partial<Pick<TransferInfoProvider, 'paymentType1' | 'paymentType2'>>): void {
    Object.assign(this, types);
  }

  priceOf(type: PaymentTypeP2): string | undefined {
    return this.packages.value?.find(({ id }) => id === type)?.price;
  }

  get errors(): Partial<Record<TransferError, TextKey>> {
    const { phone, name, reason, reference, paymentType1, paymentType2, receipt, isAgreed } = this;
    const errors: Partial<Record<TransferError, TextKey>> = {};
    if (!phone) errors.phone = 'phone_is_empty';
    else if ((internationalPhone(phone) ?? '').length < 13) errors.phone = 'phone_not_valid';
    if (!name) errors.name = 'name_empty';
    if (!reason) errors.reason = 'reason_empty';
    if (!reference) errors.reference = 'ref_num_empty';
    else if (!/^\d{1,15}$/.test(digitsOf(reference))) errors.reference = 'ref_num_not_valid';
    if (!paymentType1 || !paymentType2) errors.type = 'payment_type_check';
    if (!receipt) errors.receipt = 'transfer_image_check';
    if (!isAgreed) errors.agreement = 'agree_check';
    return errors;
  }

  /** From here on the fee is under review. */
  async send(): Promise<void> {
    if (Object.keys(this.errors).length === 0) await save(this.store, { saved: this.leaveOrStay });
  }

  /** "cancel" leads back to the form as it was filled in. */
  private async leaveOrStay(): Promise<void> {
    const leaves = await FeedbackService.instance.ask({
      header: <Icon name="states/success" color="action" />,
      title: tr('submit_req'),
      desc: tr('req_submitted_cont'),
    });
    if (leaves) this.#payment.checkout.leave();
  }

  private async store(progress: Progress): Promise<boolean> {
    const transfer = this.#transfer;
    const payment = this.#payment;
    const { fee, finalAmount, coupon } = payment;
    Object.assign(transfer, {
      phoneNumber: internationalPhone(this.phone),
      fullName: this.name,
      transferReason: this.reason,
      referenceNumber: Number(digitsOf(this.reference)),
      paymentType1: this.paymentType1,
      paymentType2: this.paymentType2,
      receiptImage: this.receipt,
      paymentCase: fee.paymentCase,
      orderRef: fee.itemReference,
      amount: finalAmount,
      originalAmount: fee.amount,
      coupon: coupon?.couponCode,
    });
    const isSent = await BankTransferRepo.instance.createNewBankTransfer(transfer, progress);
    if (isSent) {
      // Whoever sends the form again has made another transfer.
      this.#transfer = new BankTransfer();
      payment.checkout.noteTransfer();
    }
    return isSent;
  }
}

/** Banks write their references in groups. Letters stay, and are refused: without them it would be another number. */
const digitsOf = (reference: string) => getEnglishNumbersFromArabic(reference).replace(/[\s\p{Pd}]/gu, '');
