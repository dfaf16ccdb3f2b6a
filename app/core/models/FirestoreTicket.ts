import { text } from './fields.ts';
import { record } from './record.ts';

/** What a ticket can be about: a category, or a type of request within one. */
export class FirestoreTicket extends record({
  id: text('id').orDocumentId(),
  nameAr: text('name_ar'),
  nameEn: text('name_en'),
}) {}
