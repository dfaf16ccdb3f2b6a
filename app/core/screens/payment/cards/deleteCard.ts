import { AuthService } from '../../../data/AuthService.ts';
import { tr } from '../../../localization/tr.ts';
import type { PaymentMethod } from '../../../models/PaymentMethod.ts';
import { save } from '../../../navigation/save.tsx';
import { PaymentRepo } from '../../../repositories/PaymentRepo.ts';
import { FeedbackService } from '../../../services/FeedbackService.tsx';

/** Asks first. */
export function deleteCard(card: PaymentMethod, deleted?: () => void): void {
  FeedbackService.instance.showDeleteDialog({
    title: tr('want_del_card'),
    desc: tr('want_del_card_cont'),
    btnOkText: tr('delete'),
    btnOkOnPress: () =>
      save(() => PaymentRepo.instance.deletePaymentMethod(AuthService.instance.signedInUid(), `${card.documentId}`), {
        saved: deleted,
      }),
    btnCancelOnPress: () => {},
  });
}
