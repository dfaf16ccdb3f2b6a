import { integer, point, points, text } from './fields.ts';
import { record } from './record.ts';

/** An administrative region of the country. */
export class Region extends record({
  id: text('id'),
  regionId: integer('region_id'),
  nameAr: text('name_ar'),
  nameEn: text('name_en'),
  center: point('center'),
  /** Where to draw the region's name if `center` is not a good place for it. */
  fakeCenter: point('fake_center'),
  boundaries: points('boundaries').or([]),
}) {}
