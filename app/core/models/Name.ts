import { isArabic } from '../localization/language.ts';
import { nonEmptyText, transient } from './fields.ts';
import { record } from './record.ts';

/** A text in Arabic and English: a label, an option or an answer. */
export class Name extends record({
  ar: nonEmptyText('ar'),
  en: nonEmptyText('en'),
  /** Only for the options of a choice: whether the user has selected this option. */
  isSelected: transient(() => false),
}) {
  static ofText(text: string): Name {
    return new Name({ ar: text, en: text });
  }

  /** Text in the current app language. */
  get localized(): string | undefined {
    return isArabic() ? this.ar : this.en;
  }
}
