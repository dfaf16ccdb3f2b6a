import { reportCrash } from '#platform/crashReports.ts';
import { failedAs } from '#wire/documents.ts';
import type { Opened } from '../../navigation/Entry.ts';
import { openVeil, returnTo, stack } from '../../navigation/navigation.ts';
import { type BegunPayment, PaymentRepo, type PaymentState } from '../../repositories/PaymentRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { failureTexts } from '../../services/failureTexts.ts';
import { showPendingPaymentDialog } from './paymentDialogs.tsx';
import { showFeedbackError, showPendingDialog, showSuccessfulPaymentDialog } from './resultDialogs.tsx';

/** How long people wait before they are told that the bank takes its time, in milliseconds. */
const patience = 5000;

/** What becomes of the payments that are begun on a payment screen, until it closes. */
export class Checkout {
  private isBeginning = false;
  private isTransferSent = false;
  /** The person wants to pay, whatever is under review. It counts for one payment. */
  private isAgreed = false;
  /** The payments that the bank has not decided, each with the way to stop watching it. */
  private readonly undecided = new Set<() => void>();

  constructor(private readonly screen: Opened<boolean>) {}

  private get isUnderReview(): boolean {
    return this.isTransferSent || this.undecided.size > 0;
  }

  /** Before a way to pay opens: asks while an earlier payment is under review. */
  async mayPay(): Promise<boolean> {
    this.isAgreed = !this.isUnderReview || Boolean(await showPendingPaymentDialog());
    return this.isAgreed;
  }

  /** One payment at a time, however often somebody taps. It answers nothing when no charge has begun. */
  async begin(pay: () => Promise<BegunPayment | 'paid' | undefined>): Promise<void> {
    if (this.isBeginning) return;
    this.isBeginning = true;
    const begunOn = stack.screens.at(-1);
    try {
      if (!this.isAgreed && !(await this.mayPay())) return;
      this.isAgreed = false;
      const payment = await pay();
      if (payment === 'paid') await this.succeed();
      else if (payment && this.screen.isOpen) this.watch(payment, begunOn);
    } catch (error) {
      if (failedAs(error, 'paid')) return this.sayThatItIsPaid();
      reportCrash(error);
      const isOffline = failedAs(error, 'offline');
      await showFeedbackError(isOffline ? failureTexts(error).description : undefined).result;
    } finally {
      this.isBeginning = false;
    }
  }

  noteTransfer(): void {
    this.isTransferSent = true;
    this.isAgreed = false;
  }

  /** The person leaves. What is under review is neither paid nor unpaid. */
  leave(): void {
    this.close(this.isUnderReview ? undefined : false);
  }

  dispose(): void {
    for (const stop of this.undecided) stop();
  }

  private watch(payment: BegunPayment, begunOn: Opened | undefined): void {
    const veil = openVeil();
    let waiting: Opened = veil;
    const losePatience = setTimeout(() => {
      veil.close();
      waiting = showPendingDialog();
    }, patience);
    const stop = () => {
      stopListening();
      clearTimeout(losePatience);
      waiting.close();
      this.undecided.delete(stop);
    };
    const stopListening = PaymentRepo.instance.paymentStream(payment).listen((state) => {
      if (state.status === 'Pending') return;
      stop();
      void this.end(payment, begunOn, state);
    });
    this.undecided.add(stop);
  }

  private async end(
    payment: BegunPayment,
    begunOn: Opened | undefined,
    { status, responseCode }: PaymentState,
  ): Promise<void> {
    if (status === 'Success') return this.succeed();
    const code = responseCode ?? (await PaymentRepo.instance.getResponseCode(payment).catch(() => undefined));
    await showFeedbackError(code).result;
    // The list of cards. What was opened since, such as the form of a transfer, stays with all that was typed.
    if (begunOn !== this.screen && stack.screens.at(-1) === begunOn) begunOn?.close();
  }

  /** In another tab, or by a transfer that has arrived since this screen was opened. Nobody is charged again then. */
  private sayThatItIsPaid(): void {
    FeedbackService.instance.showErrorRawSnackBar({ title: 'comm_paid', color: 'action' });
    this.close(true);
  }

  private async succeed(): Promise<void> {
    await showSuccessfulPaymentDialog().result;
    this.close(true);
  }

  /** With all that was opened on the way. */
  private close(result: boolean | undefined): void {
    returnTo((entry) => entry === this.screen);
    this.screen.close(result);
  }
}

/** For steps of a payment that take a moment. */
export async function underVeil<T>(work: () => Promise<T>): Promise<T> {
  const veil = openVeil();
  try {
    return await work();
  } finally {
    veil.close();
  }
}
