// How a payment has ended. Only their buttons close them.

import { language } from '../../localization/language.ts';
import { tr } from '../../localization/tr.ts';
import type { Opened } from '../../navigation/Entry.ts';
import { FeedbackService } from '../../services/FeedbackService.tsx';
import type { DialogOptions } from '../../widgets/dialogs/optionsDialog.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';

function show(options: DialogOptions): Opened {
  return FeedbackService.instance.showOptionsNormalDialog({
    btnOkOnPress: () => {},
    ...options,
    dismissOnBackKeyPress: false,
    dismissOnTouchOutside: false,
  });
}

export const showSuccessfulPaymentDialog = () =>
  show({
    header: <Icon name="states/success" color="action" />,
    title: tr('payment_sucess'),
    titleColor: 'action',
    desc: tr('payment_sucess_msg'),
  });

export const showPendingDialog = () =>
  show({ header: <Icon name="states/refresh" color="action" />, title: tr('Pending') });

/** `reason` is a code of the bank, or the key of a text. */
export const showFeedbackError = (reason = 'unknown_reason') =>
  show({
    header: <Icon name="states/failure" color="danger" />,
    title: tr('paying_fail'),
    titleColor: 'danger',
    desc: tr(Object.hasOwn(language.texts, reason) ? reason : 'unknown_reason'),
    okBtnColor: 'danger',
  });
