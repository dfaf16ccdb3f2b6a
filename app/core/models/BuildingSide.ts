import { isArabic } from '../localization/language.ts';
import { number, text } from './fields.ts';
import { record } from './record.ts';

/** A direction that a building can face. */
export class BuildingSide extends record({
  id: text('id'),
  /** Advertisements refer to the side by this code. */
  code: text('code'),
  name: text('name'),
  nameEn: text('name_en'),
  /** Lists are sorted by descending priority. */
  priority: number('priority'),
}) {
  /** Name in the current app language. */
  get localized(): string | undefined {
    return isArabic() ? this.name : this.nameEn;
  }
}
