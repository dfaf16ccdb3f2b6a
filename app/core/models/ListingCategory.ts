import type { Attributes } from './Attributes.ts';
import { Commission } from './Commission.ts';
import { CategoryType } from './enumerations.ts';
import { filledText, integer, nested, nestedList, oneOf, text, timestamps, truth } from './fields.ts';
import { Name } from './Name.ts';
import { Pages } from './Pages.ts';
import { record } from './record.ts';

/** A kind of property advertisement, with the form that its advertisements are filled in through. */
export class ListingCategory extends record({
  name: nested('name', () => Name, { fromText: (text) => Name.ofText(text) })
    .readsAs(() => new Name({ ar: 'تجربه', en: 'test' }))
    .leftOutWhenAbsent(),
  id: text('id').orDocumentId(),
  /** Lists show the highest first. */
  priority: integer('priority'),
  /** Advertisements name their category by it. */
  code: text('code'),
  categoryType: oneOf('category_type', CategoryType).or('rent'),
  categoryPriceType: text('category_price_type'),
  categoryPrice: filledText('category_price'),
  isHidden: truth('is_hidden'),
  isDeleted: truth('is_deleted'),
  pages: nestedList('pages', () => Pages).leftOutWhenAbsent(),
  /** Land, not a building. */
  isField: truth('is_field').or(true),
  rentType: text('rent_type'),
  rentDailyValues: timestamps('rent_daily_values'),
  commission: nestedList('commission', () => Commission).leftOutWhenAbsent(),
}) {
  /** Without a form, an advertisement is filled in through the fixed steps. */
  get hasForm(): boolean {
    return this.pages !== undefined && this.pages.length > 0;
  }

  /** Those of all pages, in order. */
  get attributes(): Attributes[] {
    return (this.pages ?? []).flatMap((page) => page.attributes);
  }
}
