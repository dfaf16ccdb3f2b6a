import { text } from './fields.ts';
import { record } from './record.ts';

export class BlogCategory extends record({
  id: text('id'),
  /** Posts refer to their category by this code. */
  code: text('code'),
  nameAr: text('name_ar'),
  nameEn: text('name_en'),
}) {}
