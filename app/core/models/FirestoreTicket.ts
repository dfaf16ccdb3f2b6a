import { text } from './fields.ts';
import { record } from './record.ts';

/** Topic of a support ticket: a category, or a request type within a category. */
export class FirestoreTicket extends record({
  id: text('id').orDocumentId(),
  nameAr: text('name_ar'),
  nameEn: text('name_en'),
}) {}
