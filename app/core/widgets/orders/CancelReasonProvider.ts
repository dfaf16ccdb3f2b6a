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

  constructor(
    private readonly order: ServiceOrder,
    private readonly previousPage: string,
  ) {
    makeAutoObservable<this, 'order' | 'previousPage'>(this, { order: false, previousPage: false }, { autoBind: true });
  }

  /** Empty as long as only blanks were typed. */
  get reason(): string {
    return this.text.startsWith(' ') ? this.text.trimEnd() : this.text;
  }

  type(text: string): void {
    this.text = text;
  }

  async send(): Promise<void> {
    const { reason, order } = this;
    this.showReasonError = reason === '';
    if (this.showReasonError) return;
    await save(() => ServiceOrdersRepo.instance.cancelOrderByUser(order, { reason }), { saved: this.thank });
  }

  private thank(): void {
    FeedbackService.instance.showDoneDialog({
      title: tr('reason_dialog_title'),
      desc: tr('reason_dialog_cont'),
      btnOkOnPress: () => returnToTab(this.previousPage),
    });
  }
}
