import { text, texts } from './fields.ts';
import { record } from './record.ts';

/** Advertising prices for offices and companies. */
export class OfficesCompanies extends record({
  id: text('id'),
  phoneNumber: text('phone_number'),
  pointsAr: texts('points_ar').or([]),
  pointsEn: texts('points_en').or([]),
  price: text('price'),
}) {}
