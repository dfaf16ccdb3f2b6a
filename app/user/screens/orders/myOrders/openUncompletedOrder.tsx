// Handles a tap on an open order: opens its details, its offers, or a dialog if there are no offers yet.

import { priceText } from '#core/localization/riyals.ts';
import { tr } from '#core/localization/tr.ts';
import type { Service } from '#core/models/Service.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import { navigateNamed, openSheet } from '#core/navigation/navigation.ts';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { CancelReasonBottomSheet } from '#core/widgets/orders/CancelReasonBottomSheet.tsx';
import { FeeRow } from '#core/widgets/payment/FeeRow.tsx';
import { paymentText } from '../paymentText.ts';
import { openOrderPayment } from '../sendOrder.tsx';

export function openUncompletedOrder(order: ServiceOrder, service: Service): void {
  if (order.hasProvider) navigateNamed('/order_details_screen', { id: `${order.id}` });
  else if (order.isOffered) navigateNamed('/nearest_offer_screen', { id: `${order.id}` }, { initialOrder: order });
  else showStillSearchingDialog(order, service);
}

async function showStillSearchingDialog(order: ServiceOrder, { name = '' }: Service): Promise<void> {
  // Cash orders have no fixed price, because each provider sets their own.
  const price = order.isCash ? 0 : order.offerPrice;
  const mustPay = price > 0 && !order.hasPayment;
  const keepsOrder = await FeedbackService.instance.confirm({
    header: <Icon name="states/sad" color="action" />,
    title: tr('still_search'),
    titleColor: 'title',
    desc: (
      <>
        {tr(order.orderType === 'service' ? 'offer_must_be_accepted' : "don't worry")}{' '}
        {order.isPaymentUnderReview && tr('order_payment_reviewed')}
        {price > 0 && (
          <FeeRow label={name}>
            {priceText(order.paidAmount ?? price)} {paymentText(order)}
          </FeeRow>
        )}
      </>
    ),
    yes: tr(mustPay ? 'go_to_payment' : 'ok'),
    no: tr('cancel_order'),
    textBtnSize: mustPay ? 12 : 18,
  });
  if (keepsOrder && mustPay) openOrderPayment(order);
  if (keepsOrder === false) openSheet(<CancelReasonBottomSheet serviceOrder={order} previousPage="/OrderScreen" />);
}
