import { text, texts } from './fields.ts';
import { record } from './record.ts';

/** Advertising prices for property owners. */
export class Owners extends record({
  id: text('id'),
  feesHintAr: text('fees_hint_ar'),
  feesHintEn: text('fees_hint_en'),
  phoneNumber: text('phone_number'),
  pointsAr: texts('points_ar').or([]),
  pointsEn: texts('points_en').or([]),
  price: text('price'),
}) {}
