// How every form of an order ends: it is sent, the person hears of it and pays for it.

import type { ReactNode } from 'react';
import { tr } from '#core/localization/tr.ts';
import { getOrderPath } from '#core/models/PaymentCase.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';
import type { Opened } from '#core/navigation/Entry.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { returnToTab } from '#core/navigation/tabs.ts';
import { ServiceOrdersRepo } from '#core/repositories/ServiceOrdersRepo.ts';
import { EntryPaymentScreen } from '#core/screens/payment/paymentScreens.tsx';
import { FeedbackService } from '#core/services/FeedbackService.tsx';
import { save } from '#core/services/save.tsx';

/** Uploads its files and stores it. Answers whether it is stored. */
export const sendOrder = (order: ServiceOrder): Promise<boolean> =>
  save((progress) => ServiceOrdersRepo.instance.createNewOrder(order, progress), { sends: order });

/** For an order that is sent. There is no way back to its form, only on to the payment. */
export function sayThatOrderIsSent(order: ServiceOrder, { title, desc }: { title: string; desc: ReactNode }): void {
  FeedbackService.instance.tell({
    kind: 'done',
    title,
    desc,
    button: tr(order.offerPrice ? 'go_to_payment' : 'ok'),
    next: () => payForOrder(order),
  });
}

/** Leads home and opens the payment above it, unless the order costs nothing. */
export function payForOrder(order: ServiceOrder): void {
  returnToTab();
  if (order.offerPrice) openOrderPayment(order);
}

export const openOrderPayment = ({ id = '', offerPrice = 0, orderNumber }: ServiceOrder): Opened =>
  navigateTo(
    <EntryPaymentScreen
      amount={offerPrice}
      itemReference={getOrderPath(id, 'OrderPrice')}
      paymentCase="OrderPrice"
      itemNumber={orderNumber}
    />,
    { mustLogged: true },
  );
