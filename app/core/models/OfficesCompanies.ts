import { text, texts } from './fields.ts';
import { record } from './record.ts';

/** What offices and companies pay to advertise. */
export class OfficesCompanies extends record({
  id: text('id'),
  phoneNumber: text('phone_number'),
  pointsAr: texts('points_ar').or([]),
  pointsEn: texts('points_en').or([]),
  price: text('price'),
}) {}
