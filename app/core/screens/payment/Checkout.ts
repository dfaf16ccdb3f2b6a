import { reportCrash } from '#platform/crashReports.ts';
import { failedAs, type Path } from '#wire/documents.ts';
import { bankCodes } from '#wire/payments.ts';
import type { Opened } from '../../navigation/Entry.ts';
import { openVeil, returnTo, stack } from '../../navigation/navigation.ts';
import { type BegunPayment, PaymentRepo, type PaymentState } from '../../repositories/PaymentRepo.ts';
import { failureTexts } from '../../services/failureTexts.ts';
import type { Fee } from './Fee.ts';
import { KeptPayment } from './KeptPayment.ts';
import { showPendingPaymentDialog } from './paymentDialogs.tsx';
import {
  showFeedbackError,
  showNotChargedDialog,
  showOutcomeUnknownDialog,
  showPendingDialog,
  showSuccessfulPaymentDialog,
} from './resultDialogs.tsx';

/** How long people wait before they are told that the bank takes its time, in milliseconds. */
const patience = 5000;

type Begun = BegunPayment & {
  /** The person went back from their bank's page before it had told its end. */
  wasLeft?: boolean;
};

/** How a payment stands that the bank has not decided. After 'left' nobody has agreed to anything, as far as is known. */
type Standing = 'left' | 'in doubt' | 'under review';

/** What becomes of the payments that are begun on a payment screen, until it closes. */
export class Checkout {
  private isBeginning = false;
  private isTransferSent = false;
  /** The person wants to pay, whatever is under review. It counts for one payment. */
  private isAgreed: boolean;
  /** The payments that the bank has not decided, by their records, each with the way to stop watching it. */
  private readonly undecided = new Map<Path, { standing: Standing; stop: () => void }>();
  readonly kept: KeptPayment;

  constructor(
    readonly screen: Opened<boolean>,
    fee: Fee,
  ) {
    this.isAgreed = fee.isAgreed ?? false;
    this.kept = new KeptPayment(fee);
  }

  private get isUnderReview(): boolean {
    return this.isTransferSent || this.stands('under review');
  }

  /** Before a way to pay opens: asks while an earlier payment is under review. */
  async mayPay(): Promise<boolean> {
    if (!(await this.lookBack())) return false;
    if (this.isUnderReview && !this.isAgreed) this.isAgreed = Boolean(await showPendingPaymentDialog());
    return this.isAgreed || !this.isUnderReview;
  }

  /** Right before a payment begins: another tab can have begun one since the person chose how to pay. */
  async mayBegin(): Promise<boolean> {
    if (!(await this.mayPay())) return false;
    // Under the id of what is under review nobody would be charged again.
    if (this.isKeptReviewed) this.kept.forget();
    return true;
  }

  /**
   * One payment at a time, however often somebody taps. It answers nothing when no charge has begun. With `asksBank` nobody
   * is charged before they have agreed on a page of their bank.
   */
  async begin(pay: () => Promise<Begun | undefined>, { asksBank = false } = {}): Promise<void> {
    if (this.isBeginning) return;
    this.isBeginning = true;
    const begunOn = stack.screens.at(-1);
    try {
      if (!(await this.mayBegin())) return;
      const payment = await pay();
      if (!payment) return;
      this.isAgreed = false;
      if (!this.screen.isOpen) return;
      if (payment.wasLeft) this.watch(payment, { begunOn, standing: 'left' });
      else this.watch(payment, { begunOn, standing: 'under review', notice: showThatItTakesTime() });
    } catch (error) {
      if (this.screen.isOpen) await this.fail(error, begunOn, !asksBank || this.stands('in doubt'));
    } finally {
      this.isBeginning = false;
    }
  }

  noteTransfer(): void {
    this.isTransferSent = true;
    this.isAgreed = false;
  }

  /** The person leaves. What is under review or in doubt is neither paid nor unpaid. */
  leave(): void {
    this.close(this.isUnderReview || this.stands('in doubt') ? undefined : false);
  }

  dispose(): void {
    for (const { stop } of this.undecided.values()) stop();
  }

  private get isKeptReviewed(): boolean {
    return this.undecided.get(this.kept.path ?? '')?.standing === 'under review';
  }

  private stands(as: Standing): boolean {
    return [...this.undecided.values()].some(({ standing }) => standing === as);
  }

  /**
   * Finds out what has become of a payment whose outcome is not known here, also after the screen was left. Answers whether
   * the person may go on.
   */
  private async lookBack(): Promise<boolean> {
    const { path } = this.kept;
    if (!path || this.isKeptReviewed) return true;
    const payment = { documentRef: path };
    const begunOn = stack.screens.at(-1);
    let state: PaymentState | undefined;
    try {
      state = await underVeil(() => PaymentRepo.instance.getPayment(payment));
    } catch (error) {
      reportCrash(error);
      this.waitInDoubt(payment, begunOn);
      return false;
    }
    // The services have not heard of it. Sent again under its id, it is charged once.
    if (!state) return true;
    const isOpen = state.status === 'Pending';
    if (isOpen && state.responseCode === bankCodes.inProgress) {
      this.watch(payment, { begunOn, standing: 'under review' });
      return true;
    }
    if (state.status === 'Success' || (isOpen && state.way !== 'card')) {
      this.watch(payment, { begunOn, standing: 'under review', notice: showThatItTakesTime() });
      return false;
    }
    this.kept.forget(path);
    return true;
  }

  private async fail(error: unknown, begunOn: Opened | undefined, mayBeCharged: boolean): Promise<void> {
    if (failedAs(error, 'paid')) return this.endUncharged('fee_paid_before');
    if (failedAs(error, 'deleted')) return this.endUncharged('fee_item_deleted');
    reportCrash(error);
    const isOffline = failedAs(error, 'offline');
    const { path } = this.kept;
    if (isOffline && path && mayBeCharged) this.waitInDoubt({ documentRef: path }, begunOn);
    else await showFeedbackError(isOffline ? failureTexts(error).description : undefined).result;
  }

  private waitInDoubt(payment: BegunPayment, begunOn: Opened | undefined): void {
    this.isAgreed = false;
    this.watch(payment, { begunOn, standing: 'in doubt', notice: showOutcomeUnknownDialog() });
  }

  /** The notice closes when the bank has decided. */
  private watch(
    payment: BegunPayment,
    { begunOn, standing, notice }: { begunOn: Opened | undefined; standing: Standing; notice?: Closable },
  ): void {
    const path = payment.documentRef;
    this.undecided.get(path)?.stop();
    const stop = () => {
      stopListening();
      notice?.close();
      this.undecided.delete(path);
    };
    const watched = { standing, stop };
    const stopListening = PaymentRepo.instance.paymentStream(payment).listen((state) => {
      if (!state) return;
      if (state.status === 'Pending') {
        if (state.responseCode === bankCodes.inProgress) watched.standing = 'under review';
        return;
      }
      stop();
      this.kept.forget(path);
      // Whoever went back and pays again already knows that the first payment came to nothing.
      if (state.status === 'Success' || watched.standing !== 'left' || !this.isBeginning)
        void this.end(payment, begunOn, state);
    });
    this.undecided.set(path, watched);
  }

  private async end(
    payment: BegunPayment,
    begunOn: Opened | undefined,
    { status, responseCode }: PaymentState,
  ): Promise<void> {
    if (status === 'Success') return this.succeed();
    const code = responseCode ?? (await PaymentRepo.instance.getResponseCode(payment).catch(() => undefined));
    if (code === bankCodes.paidBefore || code === bankCodes.itemDeleted) return this.endUncharged(code);
    await showFeedbackError(code).result;
    // The list of cards. What was opened since, such as the form of a transfer, stays with all that was typed.
    if (begunOn !== this.screen && stack.screens.at(-1) === begunOn) begunOn?.close();
  }

  /** It was paid in another tab, or by a transfer that has arrived since this screen was opened, or nobody wants it now. */
  private async endUncharged(reason: 'fee_paid_before' | 'fee_item_deleted'): Promise<void> {
    this.kept.forget();
    await showNotChargedDialog(reason).result;
    this.close(reason === 'fee_paid_before');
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

type Closable = Pick<Opened, 'close'>;

/** Covers the app for as long as people wait gladly, and says then that the payment is under review. */
function showThatItTakesTime(): Closable {
  const veil = openVeil();
  let shown: Opened = veil;
  const losePatience = setTimeout(() => {
    veil.close();
    shown = showPendingDialog();
  }, patience);
  return {
    close() {
      clearTimeout(losePatience);
      shown.close();
    },
  };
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
