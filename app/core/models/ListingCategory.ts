import type { Attributes } from './Attributes.ts';
import { Commission } from './Commission.ts';
import { CategoryType } from './enumerations.ts';
import { filledText, integer, nested, nestedList, oneOf, text, timestamps, truth } from './fields.ts';
import { Name } from './Name.ts';
import { Pages } from './Pages.ts';
import { record } from './record.ts';

/** A category of property advertisements, with the form for creating them. */
export class ListingCategory extends record({
  name: nested('name', () => Name, { fromText: (text) => Name.ofText(text) })
    .readsAs(() => new Name({ ar: 'تجربه', en: 'test' }))
    .leftOutWhenAbsent(),
  id: text('id').orDocumentId(),
  /** Lists are sorted by descending priority. */
  priority: integer('priority'),
  /** Advertisements refer to their category by this code. */
  code: text('code'),
  categoryType: oneOf('category_type', CategoryType).or('rent'),
  categoryPriceType: text('category_price_type'),
  categoryPrice: filledText('category_price'),
  isHidden: truth('is_hidden'),
  isDeleted: truth('is_deleted'),
  pages: nestedList('pages', () => Pages).leftOutWhenAbsent(),
  /** Whether the category is for land rather than buildings. */
  isField: truth('is_field').or(true),
  rentType: text('rent_type'),
  rentDailyValues: timestamps('rent_daily_values'),
  commission: nestedList('commission', () => Commission).leftOutWhenAbsent(),
}) {
  /** Whether the category has its own form. Advertisements of other categories use the classic wizard. */
  get hasForm(): boolean {
    return this.pages !== undefined && this.pages.length > 0;
  }

  /** Attributes of all pages, in order. */
  get attributes(): Attributes[] {
    return (this.pages ?? []).flatMap((page) => page.attributes);
  }
}
