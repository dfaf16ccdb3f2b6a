import { tr } from '../../localization/tr.ts';
import { navigateNamed } from '../../navigation/navigation.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';

/** Says that the user has not paid, and can pay later from the list of fees. Offers to open that list. */
export async function showPaymentNotCompleted(): Promise<void> {
  const isConfirmed = await FeedbackService.instance.confirm({
    header: <Icon name="states/sad" color="action" />,
    title: tr('skip_payment'),
    desc: tr('skip_payment_msg'),
    yes: tr('go_financial_movement'),
    no: tr('not_now'),
    textBtnSize: 14,
    dismissOnTouchOutside: false,
  });
  if (isConfirmed) navigateNamed('/FinancialMovementScreen');
}

/** Says that an earlier payment is still under review. Resolves to whether the user wants to pay again. */
export const showPendingPaymentDialog = (): Promise<boolean | undefined> =>
  FeedbackService.instance.confirm({
    header: <Icon name="states/refresh" color="action" />,
    title: tr('Pending'),
    desc: tr('want_pay_again'),
    yes: tr('go_to_payment'),
    textBtnSize: 12,
  });
