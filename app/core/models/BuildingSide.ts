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
  /** Sides with a higher priority are listed first. */
  priority: number('priority'),
}) {
  /** Name in the current app language. */
  get localized(): string | undefined {
    return isArabic() ? this.name : this.nameEn;
  }
}
