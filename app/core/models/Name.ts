import { isArabic } from '../localization/language.ts';
import { filledText, unstored } from './fields.ts';
import { record } from './record.ts';

/** A text in both languages: a label, a choice, an answer. */
export class Name extends record({
  ar: filledText('ar'),
  en: filledText('en'),
  /** Ticked by the person, among the choices of an attribute. */
  isSelected: unstored(() => false),
}) {
  /** What a person typed or a number counts the same in both languages. */
  static ofText(text: string): Name {
    return new Name({ ar: text, en: text });
  }

  /** In the language that the app speaks now. */
  get shown(): string | undefined {
    return isArabic() ? this.ar : this.en;
  }
}
