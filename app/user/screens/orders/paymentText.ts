import { tr } from '#core/localization/tr.ts';
import type { ServiceOrder } from '#core/models/ServiceOrder.ts';

/** Payment status of an order, shown next to its price. */
export function paymentText({ isPaid, isCash, isPaymentPending }: ServiceOrder): string {
  if (isPaid) return tr('order_paid');
  if (isCash) return tr('order_in_cash');
  return tr(isPaymentPending ? 'order_payment_under_review' : 'order_unpaid');
}
