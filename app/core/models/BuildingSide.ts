import { isArabic } from '../localization/language.ts';
import { number, text } from './fields.ts';
import { record } from './record.ts';

/** A side that a building can face. */
export class BuildingSide extends record({
  id: text('id'),
  /** Advertisements store it. */
  code: text('code'),
  name: text('name'),
  nameEn: text('name_en'),
  /** Lists show the highest first. */
  priority: number('priority'),
}) {
  /** In the language that the app speaks now. */
  get shown(): string | undefined {
    return isArabic() ? this.name : this.nameEn;
  }
}
