import { OrderType } from '#wire/orderTypes.ts';
import { isArabic } from '../localization/language.ts';
import { boolean, custom, number, oneOf, text } from './fields.ts';
import { record } from './record.ts';

/** A service that customers can order from providers, or a group of such services. */
export class Service extends record({
  id: text('id').fromDocumentId().readOnly(),
  code: text('code'),
  nameAr: text('name_ar'),
  nameEn: text('name_en'),
  descriptionAr: text('description_ar'),
  descriptionEn: text('description_en'),
  orderType: oneOf('order_type', OrderType),
  isLocal: boolean('is_local'),
  /** Services with a higher priority are listed first. */
  priority: number('priority').or(0),
  image: text('image'),
  priceFrom: number('price_from'),
  priceTo: number('price_to'),
  isCash: boolean('is_cash').or(true),
  /** Id of the group that the service belongs to. Absent at the top level. */
  parentId: text('parent_id'),
  deleted: boolean('deleted').readsAs(false),
  isHidden: boolean('isHidden').readFrom('hidden', 'isHidden').readsAs(false),
  nameEnInProvider: text('name_en_in_provider').orKey('name_en'),
  nameArInProvider: text('name_ar_in_provider').orKey('name_ar'),
  priceType: text('price_type').writesAs(''),
  /** A price or a percentage, depending on `priceType`. */
  priceTypeValue: custom<number | string>(
    'price_type_value',
    (stored) => (typeof stored === 'number' ? stored : String(stored)),
    (value) => value,
  ).writesAs(''),
}) {
  /** Name in the current app language. */
  get name(): string | undefined {
    return isArabic() ? this.nameAr : this.nameEn;
  }

  get description(): string | undefined {
    return isArabic() ? this.descriptionAr : this.descriptionEn;
  }
}
