import { observer } from 'mobx-react-lite';
import { tr } from '../localization/tr.ts';
import type { EntryHandle } from '../navigation/Entry.ts';
import { showMustLoggedDialog } from '../navigation/navigation.ts';
import { showPaymentNotCompleted, showPendingPaymentDialog } from '../screens/payment/paymentDialogs.tsx';
import { UnfilledButton } from '../widgets/buttons/UnfilledButton.tsx';
import { FeedbackService } from './FeedbackService.tsx';

const feedback = FeedbackService.instance;

const buttonThatOpens = (open: () => unknown) =>
  observer(() => <UnfilledButton onClick={open}>{tr('show details')}</UnfilledButton>);

/** Shows a dialog for three seconds. For dialogs that cannot be closed by hand. */
const buttonThatOpensBriefly = (open: () => EntryHandle) =>
  buttonThatOpens(() => {
    const dialog = open();
    setTimeout(() => dialog.close(), 3000);
    return dialog;
  });

export const MustBeSignedIn = buttonThatOpens(() => showMustLoggedDialog(() => {}));
export const PaymentNotCompleted = buttonThatOpens(() => showPaymentNotCompleted());
export const PendingPayment = buttonThatOpens(() => showPendingPaymentDialog());
export const Deletion = buttonThatOpens(() =>
  feedback.confirm({
    title: tr('campaign_delete'),
    desc: tr('campaign_delete_message'),
    yes: tr('delete'),
    isDeletion: true,
  }),
);
export const OrderNotFound = buttonThatOpensBriefly(() => feedback.showOrderNotFoundDialog());
export const CampaignIsDeleted = buttonThatOpensBriefly(() => feedback.showCampaignIsDeletedDialog());
export const UserBlocked = buttonThatOpensBriefly(() => feedback.showUserBlockedDialog());
export const DeniedLocation = buttonThatOpens(() => feedback.showDeniedLocationDialog());
export const DeniedExactLocation = buttonThatOpens(() =>
  feedback.showDeniedLocationDialog({ title: 'please open gps service' }),
);
export const NoLocationService = buttonThatOpensBriefly(() => feedback.showNoLocationServiceDialog());
export const NoInternet = buttonThatOpensBriefly(() => feedback.showNoInternetDialog());

export const ErrorSnackBar = buttonThatOpens(() => {
  feedback.showErrorRawSnackBar({
    title: 'there is no photos permission',
    description: 'please open permission for photos',
  });
  return undefined;
});
export const GreenSnackBarBelow = buttonThatOpens(() => {
  feedback.showErrorRawSnackBar({
    title: 'copied_done',
    description: 'copied_done_message',
    color: 'action',
    place: 'bottom',
  });
  return undefined;
});
