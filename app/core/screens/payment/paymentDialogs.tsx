// What flows say when their payment was left open.

import { tr } from '../../localization/tr.ts';
import type { Content, Opened } from '../../navigation/Entry.ts';
import { navigateTo, openDialog } from '../../navigation/navigation.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import { CustomAlertDialog } from '../../widgets/dialogs/CustomAlertDialog.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';

/** The payment was skipped. `page` is where it can be made up for. */
export function showPaymentNotCompleted(page: Content): Opened {
  return FeedbackService.instance.showOptionsNormalDialog({
    header: <Icon name="states/sad" color="action" />,
    title: tr('skip_payment'),
    desc: tr('skip_payment_msg'),
    btnOkText: tr('go_financial_movement'),
    btnOkOnPress: () => navigateTo(page),
    btnCancelText: tr('not_now'),
    btnCancelOnPress: () => {},
    textBtnSize: 14,
    dismissOnTouchOutside: false,
  });
}

/** The payment was begun and is not decided yet. `onPay` pays again, and closes the dialog when it wants. */
export function showPendingPaymentDialog(onPay: (dialog: Opened) => unknown): Opened {
  return openDialog((dialog) => (
    <CustomAlertDialog
      picture={<Icon name="states/refresh" color="action" />}
      title={tr('Pending')}
      posBtnTxt={tr('go_to_payment')}
      posBtnPressed={() => onPay(dialog)}
      negBtnTxt={tr('cancel')}
      negBtnPressed={() => dialog.close()}
      textBtnSize={12}
    >
      {tr('want_pay_again')}
    </CustomAlertDialog>
  ));
}
