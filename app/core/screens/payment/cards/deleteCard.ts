import { AuthService } from '../../../data/AuthService.ts';
import { tr } from '../../../localization/tr.ts';
import type { PaymentMethod } from '../../../models/PaymentMethod.ts';
import { PaymentRepo } from '../../../repositories/PaymentRepo.ts';
import { FeedbackService } from '../../../services/FeedbackService.tsx';
import { save } from '../../../services/save.tsx';

/** Deletes a saved card after confirmation. */
export async function deleteCard(card: PaymentMethod, onDeleted?: () => void): Promise<void> {
  const isSure = await FeedbackService.instance.confirm({
    title: tr('want_del_card'),
    desc: tr('want_del_card_cont'),
    yes: tr('delete'),
    isDeletion: true,
  });
  if (!isSure) return;
  const uid = AuthService.instance.signedInUid();
  await save(() => PaymentRepo.instance.deletePaymentMethod(uid, `${card.documentId}`), { onSaved: onDeleted });
}
