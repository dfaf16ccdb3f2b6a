// What a tap on an open order leads to: its details, its offers, or what can be done while it looks for a provider.

import { tr } from '#core/localization/tr.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { navigateNamed, openSheet } from '#core/navigation/navigation.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { CancelReasonBottomSheet } from '#core/widgets/orders/CancelReasonBottomSheet.tsx';
import { openOffers } from '../openOrder.ts';
import { openOrderPayment } from '../sendOrder.tsx';

export function openUncompletedOrder(order: ServiceOrder): void {
  if ((order.orderStatusNumber ?? 0) >= 2) navigateNamed('/order_details_screen', { id: `${order.id}` });
  else if (order.isOffered) openOffers(order);
  else sayThatItIsStillSearching(order);
}

async function sayThatItIsStillSearching(order: ServiceOrder): Promise<void> {
  const mustPay = !order.isCash && !order.isPaid && Boolean(order.offerPrice);
  const staysOpen = await FeedbackService.instance.ask({
    header: <Icon name="states/sad" color="action" />,
    title: tr('still_search'),
    titleColor: 'title',
    desc: tr("don't worry"),
    yes: tr(mustPay ? 'go_to_payment' : 'ok'),
    no: tr('cancel_order'),
    textBtnSize: mustPay ? 12 : 18,
  });
  if (staysOpen && mustPay) openOrderPayment(order);
  if (staysOpen === false) openSheet(<CancelReasonBottomSheet serviceOrder={order} previousPage="/OrderScreen" />);
}
