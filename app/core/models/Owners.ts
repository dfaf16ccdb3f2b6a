import { text, texts } from './fields.ts';
import { record } from './record.ts';

/** The fee that property owners pay for a sale or a rental, and the texts that explain it. */
export class Owners extends record({
  id: text('id'),
  feesHintAr: text('fees_hint_ar'),
  feesHintEn: text('fees_hint_en'),
  phoneNumber: text('phone_number'),
  pointsAr: texts('points_ar').or([]),
  pointsEn: texts('points_en').or([]),
  price: text('price'),
}) {}
