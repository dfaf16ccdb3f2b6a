import { makeAutoObservable, observableRef } from 'mobx';
import type { OnProgress } from '#core/data/progress.ts';
import { reservedIdOf } from '#core/data/storeOnce.ts';
import { tr } from '#core/localization/tr.ts';
import { AccountVerification } from '#core/models/AccountVerification.ts';
import type { FinancialMovement } from '#core/models/FinancialMovement.ts';
import type { PickedFile } from '#core/models/PickedFile.ts';
import { AccountVerificationRepo } from '#core/repositories/AccountVerificationRepo.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { save } from '#core/services/save.tsx';
import { getOrderPath } from '#wire/fees.ts';
import { payMovement } from '../../financialMovement/payMovement.tsx';
import { sendPaidRequest } from '../sendPaidRequest.tsx';
import { findUnpaidVerificationFee, isInProgress } from './findUnpaidVerificationFee.ts';

/** Number of digits, both of a personal identity number and of a company's commercial registration number. */
export const numberLength = 10;

export class AccountVerificationProvider {
  identificationNumber = '';
  identityImage: PickedFile | undefined;
  readonly #request = new AccountVerification({ userType: 'user' });
  readonly #close: () => void;

  constructor(close: () => void) {
    this.#close = close;
    makeAutoObservable(this, { identityImage: observableRef }, { autoBind: true });
  }

  get numberError(): string | undefined {
    if (this.identificationNumber === '') return tr('field_not_empty');
    return this.identificationNumber.length < numberLength ? tr('identity_field_not_valid') : undefined;
  }

  get imageError(): string | undefined {
    return this.identityImage ? undefined : tr('upload_identity_image_empty');
  }

  /**
   * Submits the request, or updates it if this form has already submitted it. If another request exists, for example
   * from another tab, shows a message instead.
   */
  verifyAccount(): void {
    if (this.numberError || this.imageError) return;
    const isSentByThisForm = this.#request.id !== undefined || reservedIdOf(this.#request) !== undefined;
    if (isSentByThisForm) this.send();
    else
      void save(findUnpaidVerificationFee, {
        onSaved: (unpaidFee) =>
          unpaidFee || isInProgress(unpaidFee) ? this.showEarlierRequest(unpaidFee) : this.send(),
      });
  }

  private showEarlierRequest(unpaidFee: FinancialMovement | undefined): void {
    const mustPay = unpaidFee !== undefined && !isInProgress(unpaidFee);
    FeedbackService.instance.showMessage({
      title: tr('request_al_sent'),
      titleColor: 'title',
      desc: tr('earlier_request_counts'),
      button: tr(mustPay ? 'go_to_payment' : 'ok'),
      onButtonClick: () => {
        this.#close();
        if (mustPay) void payMovement(unpaidFee);
      },
    });
  }

  private send(): void {
    void sendPaidRequest({
      record: this.#request,
      store: this.store,
      title: tr('req_submitted'),
      desc: tr('verfication_msg'),
      closeForm: this.#close,
    });
  }

  private async store(progress: OnProgress) {
    const price = await AccountVerificationRepo.instance.getPrice();
    const { fullName, phoneNumber } = SettingsProvider.instance.appUser ?? {};
    const request = Object.assign(this.#request, {
      customerName: fullName,
      customerPhone: phoneNumber,
      identificationNumber: this.identificationNumber,
      pickedIdentityImage: this.identityImage,
      price,
    });
    if (!(await AccountVerificationRepo.instance.verifyAccount(request, progress))) return false;
    return {
      // If an earlier attempt has already stored the request, the price of that attempt applies.
      amount: request.price ?? price,
      itemReference: getOrderPath(request.id ?? '', 'AccountVerification'),
      paymentCase: 'AccountVerification' as const,
      tax: 0,
    };
  }
}
