import { boolean, numberOrText, text, timestamp } from './fields.ts';
import { record } from './record.ts';

/** A rating that one user gave another. */
export class RatingUser extends record({
  id: text('id'),
  reviewerId: text('reviewer_id'),
  revieweeId: text('reviewee_id'),
  rating: numberOrText('rating').required(),
  comment: text('comment'),
  dateTime: timestamp('date_time'),
  docRef: text('doc_ref').fromDocumentId(),
  reviewerName: text('reviwerName'),
  /** Number of the rated order. Empty for a rating of an advertiser, absent for a rating from a chat. */
  requestAdId: text('requestAdId'),
  isHidden: boolean('isHidden').readsAs(false),
}) {}
