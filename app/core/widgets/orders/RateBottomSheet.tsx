import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { useDisableDrag } from '../../navigation/EntryContext.ts';
import { RoundedTextArea } from '../forms/RoundedTextArea.tsx';
import { SheetForm } from '../forms/SheetForm.tsx';
import { StarsField } from '../ratings/Stars.tsx';
import { useFormDraft } from '../useFormDraft.ts';
import { type RatedOrder, RateProvider } from './RateProvider.ts';

/** Form to rate the provider of an order, in a sheet or on a page. Calls `close` when it is cancelled or submitted. */
export const RateBottomSheet = observer(function RateBottomSheet({
  close: closeSheet,
  ...order
}: RatedOrder & { close: () => void }) {
  const [review, close] = useFormDraft(
    // The chat and the order page need separate drafts. A draft keeps the `order` with which it was created, and the
    // chat passes no `requestAdId`. So if the order page continued a draft from the chat, the rating would be stored
    // without the `requestAdId`.
    `rating ${order.orderId} ${order.requestAdId}`,
    closeSheet,
    (close) => new RateProvider(order, close),
  );
  useDisableDrag();
  return (
    <SheetForm
      icon="states/star"
      title={tr('rate_partner')}
      message={tr('rate_partner_msg')}
      canSend={review.rating > 0}
      onSubmit={review.send}
      onCancel={close}
    >
      <StarsField label={tr('rate_partner')} value={review.rating} onChange={review.setRating} />
      <RoundedTextArea value={review.comment} onChange={review.setComment} placeholder={tr('rate_partner_hint')} />
    </SheetForm>
  );
});
