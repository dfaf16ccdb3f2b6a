// What flows say when their payment was left open.

import { tr } from '../../localization/tr.ts';
import { navigateNamed } from '../../navigation/navigation.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';

/** The payment was skipped, and waits among the person's fees. */
export async function showPaymentNotCompleted(): Promise<void> {
  const goesThere = await FeedbackService.instance.ask({
    header: <Icon name="states/sad" color="action" />,
    title: tr('skip_payment'),
    desc: tr('skip_payment_msg'),
    yes: tr('go_financial_movement'),
    no: tr('not_now'),
    textBtnSize: 14,
    dismissOnTouchOutside: false,
  });
  if (goesThere) navigateNamed('/FinancialMovementScreen');
}

/** The payment was begun and is not decided yet. Answers whether the person wants to pay again. */
export const showPendingPaymentDialog = (): Promise<boolean | undefined> =>
  FeedbackService.instance.ask({
    header: <Icon name="states/refresh" color="action" />,
    title: tr('Pending'),
    desc: tr('want_pay_again'),
    yes: tr('go_to_payment'),
    textBtnSize: 12,
  });
