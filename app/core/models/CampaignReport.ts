import { Timestamp } from '#wire/values.ts';
import { text, timestamp } from './fields.ts';
import { record } from './record.ts';

/** A user's report of an advertisement. */
export class CampaignReport extends record({
  reporterId: text('reporter_id'),
  id: text('id'),
  reasonAr: text('reason_ar').or(''),
  reasonEn: text('reason_en').or(''),
  dateTime: timestamp('date_time').writesAs(Timestamp.now),
  anotherReason: text('another_reason'),
}) {}
