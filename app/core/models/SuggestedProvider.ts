import { ProviderOrderStatus } from './enumerations.ts';
import { anyText, lenientNumber, oneOf, text, transient } from './fields.ts';
import { record } from './record.ts';

/** A provider's offer for an order. */
export class SuggestedProvider extends record({
  uid: anyText('uid').transform((uid) => uid.trim()),
  price: lenientNumber('price').readsAs(0),
  offerStatus: oneOf('offer_status', ProviderOrderStatus),
  name: text('name'),
  cancelReason: text('reason_cancel'),
  /** Id of the order that the offer belongs to. */
  orderId: transient<string>(),
}) {}
