import { observer } from 'mobx-react-lite';
import { tr } from '../localization/tr.ts';
import type { Opened } from '../navigation/Entry.ts';
import { showMustLoggedDialog } from '../navigation/navigation.ts';
import { showPaymentNotCompleted, showPendingPaymentDialog } from '../screens/payment/paymentDialogs.tsx';
import { UnfilledButton } from '../widgets/buttons/UnfilledButton.tsx';
import { FeedbackService } from './FeedbackService.tsx';

const feedback = FeedbackService.instance;

const opens = (open: () => unknown) =>
  observer(() => <UnfilledButton onClick={open}>{tr('show details')}</UnfilledButton>);

/** Shows a dialog for three seconds. For dialogs that cannot be closed by hand. */
const opensForAMoment = (open: () => Opened) =>
  opens(() => {
    const dialog = open();
    setTimeout(() => dialog.close(), 3000);
    return dialog;
  });

export const MustBeSignedIn = opens(() => showMustLoggedDialog(() => {}));
export const PaymentNotCompleted = opens(() => showPaymentNotCompleted());
export const PendingPayment = opens(() => showPendingPaymentDialog());
export const Deletion = opens(() =>
  feedback.ask({
    title: tr('campaign_delete'),
    desc: tr('campaign_delete_message'),
    yes: tr('delete'),
    isDeletion: true,
  }),
);
export const OrderNotFound = opensForAMoment(() => feedback.showOrderNotFoundDialog());
export const CampaignIsDeleted = opensForAMoment(() => feedback.showCampaignIsDeletedDialog());
export const UserBlocked = opensForAMoment(() => feedback.showUserBlockedDialog());
export const DeniedLocation = opens(() => feedback.showDeniedLocationDialog());
export const DeniedExactLocation = opens(() => feedback.showDeniedLocationDialog({ title: 'please open gps service' }));
export const NoLocationService = opensForAMoment(() => feedback.showNoLocationServiceDialog());
export const NoInternet = opensForAMoment(() => feedback.showNoInternetDialog());

export const ErrorSnackBar = opens(() => {
  feedback.showErrorRawSnackBar({
    title: 'there is no photos permission',
    description: 'please open permission for photos',
  });
  return undefined;
});
export const GreenSnackBarBelow = opens(() => {
  feedback.showErrorRawSnackBar({
    title: 'copied_done',
    description: 'copied_done_message',
    color: 'action',
    place: 'bottom',
  });
  return undefined;
});
