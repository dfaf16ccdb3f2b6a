import type { Attributes } from './Attributes.ts';
import { Commission } from './Commission.ts';
import { CategoryType } from './enumerations.ts';
import { boolean, integer, nested, nestedList, nonEmptyText, oneOf, text, timestamps } from './fields.ts';
import { Name } from './Name.ts';
import { Pages } from './Pages.ts';
import { record } from './record.ts';

/** A category of property advertisements, and the form for creating such an advertisement. */
export class ListingCategory extends record({
  name: nested('name', () => Name, { fromText: (text) => Name.ofText(text) })
    .readsAs(() => new Name({ ar: 'تجربه', en: 'test' }))
    .omitIfAbsent(),
  id: text('id').orDocumentId(),
  /** Categories with a higher priority are listed first. */
  priority: integer('priority'),
  /** Advertisements refer to their category by this code. */
  code: text('code'),
  categoryType: oneOf('category_type', CategoryType).or('rent'),
  categoryPriceType: text('category_price_type'),
  categoryPrice: nonEmptyText('category_price'),
  isHidden: boolean('is_hidden'),
  isDeleted: boolean('is_deleted'),
  pages: nestedList('pages', () => Pages).omitIfAbsent(),
  /** Whether the category is for land rather than buildings. */
  isField: boolean('is_field').or(true),
  rentType: text('rent_type'),
  rentDailyValues: timestamps('rent_daily_values'),
  commission: nestedList('commission', () => Commission).omitIfAbsent(),
}) {
  /** Whether the category has a form. Categories without one are called classic: their inputs are defined in code. */
  get hasForm(): boolean {
    return this.pages !== undefined && this.pages.length > 0;
  }

  /** Attributes of all pages, in order. */
  get attributes(): Attributes[] {
    return (this.pages ?? []).flatMap((page) => page.attributes);
  }
}
