import { makeAutoObservable } from 'mobx';
import { AuthService } from '../../data/AuthService.ts';
import { applicationType } from '../../data/applicationType.ts';
import { tr } from '../../localization/tr.ts';
import type { ServiceOrder } from '../../models/ServiceOrder.ts';
import { SuggestedProvider } from '../../models/SuggestedProvider.ts';
import { navigateNamed } from '../../navigation/navigation.ts';
import { returnToTab } from '../../navigation/tabs.ts';
import { ServiceOrdersRepo } from '../../repositories/ServiceOrdersRepo.ts';
import { SuggestedProviderRepo } from '../../repositories/SuggestedProviderRepo.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { save } from '../../services/save.tsx';

/**
 * State of the sheet that asks why an order is cancelled. If a customer cancels, the order and all its offers are
 * cancelled. If a provider cancels, only their own offer is withdrawn.
 */
export class CancelReasonProvider {
  text = '';
  showReasonError = false;

  constructor() {
    makeAutoObservable(this, {}, { autoBind: true });
  }

  setText(text: string): void {
    this.text = text;
    this.showReasonError = false;
  }

  /** Cancels the order or withdraws the offer, and then returns to `previousPage`, the route of a tab. */
  async send(order: ServiceOrder, previousPage: string): Promise<void> {
    const { text: reason } = this;
    this.showReasonError = reason.trim() === '';
    if (this.showReasonError) return;
    const isUser = applicationType() === 'user';
    await save<unknown>(
      () => (isUser ? ServiceOrdersRepo.instance.cancelOrderByUser(order, { reason }) : withdrawOffer(order, reason)),
      {
        onSaved: (outcome) => (outcome === 'taken' ? showOrderTaken(order, previousPage) : showCancelled(previousPage)),
      },
    );
  }
}

function withdrawOffer({ id }: ServiceOrder, cancelReason: string): Promise<void> {
  const offer = new SuggestedProvider({ offerStatus: 'cancelledByProvider', cancelReason });
  return SuggestedProviderRepo.instance.updateSuggestedProviderData(offer, `${id}`, AuthService.instance.signedInUid());
}

function showOrderTaken({ id }: ServiceOrder, previousPage: string): void {
  FeedbackService.instance.showMessage({
    kind: 'done',
    title: tr('order_is_taken'),
    desc: tr('order_is_taken_msg'),
    button: tr('show_details'),
    onButtonClick() {
      returnToTab(previousPage);
      navigateNamed('/order_details_screen', { id: `${id}` });
    },
  });
}

function showCancelled(previousPage: string): void {
  FeedbackService.instance.showMessage({
    kind: 'done',
    title: tr('reason_dialog_title'),
    desc: tr('reason_dialog_cont'),
    onButtonClick: () => returnToTab(previousPage),
  });
}
