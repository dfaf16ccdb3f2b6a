import { text } from './fields.ts';
import { record } from './record.ts';

export class BlogCategory extends record({
  id: text('id'),
  /** Posts name their category by it. */
  code: text('code'),
  nameAr: text('name_ar'),
  nameEn: text('name_en'),
}) {}
