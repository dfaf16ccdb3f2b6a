import { makeAutoObservable } from 'mobx';
import { tr } from '../../localization/tr.ts';
import type { ServiceOrder } from '../../models/ServiceOrder.ts';
import { save } from '../../navigation/save.tsx';
import { returnToTab } from '../../navigation/tabs.ts';
import { ServiceOrdersRepo } from '../../repositories/ServiceOrdersRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';

/** The person gives a reason, the order and all offers on it are cancelled, and the road goes back to where it began. */
export class CancelReasonProvider {
  text = '';
  showReasonError = false;
  readonly #order: ServiceOrder;
  readonly #previousPage: string;

  constructor(order: ServiceOrder, previousPage: string) {
    this.#order = order;
    this.#previousPage = previousPage;
    makeAutoObservable(this, {}, { autoBind: true });
  }

  /** Empty as long as only blanks were typed. */
  get reason(): string {
    return this.text.startsWith(' ') ? this.text.trimEnd() : this.text;
  }

  type(text: string): void {
    this.text = text;
  }

  async send(): Promise<void> {
    const { reason } = this;
    this.showReasonError = reason === '';
    if (this.showReasonError) return;
    await save(() => ServiceOrdersRepo.instance.cancelOrderByUser(this.#order, { reason }), { saved: this.thank });
  }

  private thank(): void {
    FeedbackService.instance.showDoneDialog({
      title: tr('reason_dialog_title'),
      desc: tr('reason_dialog_cont'),
      btnOkOnPress: () => returnToTab(this.#previousPage),
    });
  }
}
