import { text, texts } from './fields.ts';
import { record } from './record.ts';

/** A marketing package that offices and companies can buy. */
export class OfficesCompanies extends record({
  id: text('id'),
  phoneNumber: text('phone_number'),
  pointsAr: texts('points_ar').or([]),
  pointsEn: texts('points_en').or([]),
  price: text('price'),
}) {}
