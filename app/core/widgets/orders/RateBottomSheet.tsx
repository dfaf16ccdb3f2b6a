import { observer } from 'mobx-react-lite';
import { tr } from '../../localization/tr.ts';
import { useFixedSheet } from '../../navigation/EntryContext.ts';
import { RoundedTextArea } from '../forms/RoundedTextArea.tsx';
import { SheetForm } from '../forms/SheetForm.tsx';
import { StarsField } from '../ratings/Stars.tsx';
import { useUnsentAnswers } from '../useUnsentAnswers.ts';
import { type RatedOrder, RateProvider } from './RateProvider.ts';

/** Form to rate the provider of an order, in a sheet or on a page. Calls `close` when it is cancelled or sent. */
export const RateBottomSheet = observer(function RateBottomSheet({
  close: closeSheet,
  ...order
}: RatedOrder & { close: () => void }) {
  const [review, close] = useUnsentAnswers(
    // Includes `requestAdId`, which is missing in ratings from a chat, so that their answers are kept separately.
    `rating ${order.orderId} ${order.requestAdId}`,
    closeSheet,
    (close) => new RateProvider(order, close),
  );
  useFixedSheet();
  return (
    <SheetForm
      icon="states/star"
      title={tr('rate_partner')}
      message={tr('rate_partner_msg')}
      canSend={review.rating > 0}
      send={review.send}
      cancel={close}
    >
      <StarsField label={tr('rate_partner')} value={review.rating} onChange={review.rate} />
      <RoundedTextArea value={review.comment} onChange={review.type} placeholder={tr('rate_partner_hint')} />
    </SheetForm>
  );
});
