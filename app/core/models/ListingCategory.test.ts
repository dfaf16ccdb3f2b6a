import { describe, expect, test } from 'vitest';
import type { StoredMap } from '#wire/values.ts';
import { language } from '../localization/language.ts';
import { Attributes } from './Attributes.ts';
import { ListingCategory } from './ListingCategory.ts';
import { getMonthName } from './months.ts';
import { Name } from './Name.ts';
import { Pages } from './Pages.ts';

describe('ListingCategory', () => {
  const read = (map: StoredMap) => ListingCategory.fromMap(map, 'document-id');
  const attributeOf = (map: StoredMap) =>
    read({ pages: [{ page_number: 1, attributes: [map] }] }).attributes[0] as Attributes;

  test('fills in defaults for missing or unknown values', () => {
    const category = read({});
    expect(category).toMatchObject({ id: 'document-id', categoryType: 'rent', isField: true, hasForm: false });
    expect(category.categoryPrice).toBeUndefined();
    expect(category.name).toMatchObject({ ar: 'تجربه', en: 'test' });
    expect(category.toMap()).not.toHaveProperty('pages');
    expect(read({ name: 'Land', category_type: 'Sale', category_price: 150, is_field: false })).toMatchObject({
      name: { ar: 'Land', en: 'Land' },
      categoryType: 'rent',
      categoryPrice: '150',
      isField: false,
    });
  });

  test('treats a name as absent only if it is empty or exactly "null"', () => {
    const read = Name.fromMap({ ar: 'null', en: 'Annulled: nullified' });
    expect([read.ar, read.en]).toEqual([undefined, 'Annulled: nullified']);
    expect(Name.fromMap({ ar: 3, en: '' })).toMatchObject({ ar: '3', en: undefined });
  });

  test('fills in defaults for settings that an attribute leaves out', () => {
    const attribute = attributeOf({ attribue_type: 'Dropdown', title_in_details: 'none', counter_hint: 'm' });
    expect(attribute).toMatchObject({
      isAnswered: true,
      typeInSearch: 'Dropdown',
      showInSearch: true,
      arrangeInSearch: 100,
      isRequiredInSearch: true,
      canEditAttribute: true,
      fromCounter: 0,
      maxCounter: 20,
      values: [],
      counterHint: { ar: 'm', en: 'm' },
      titleInDetails: { ar: undefined, en: undefined },
    });
    expect([attribute.parameterKey, attribute.relatedSelectedValue, attribute.answer]).toEqual([
      undefined,
      undefined,
      undefined,
    ]);
    expect(attributeOf({ parametar_key: 'null', is_required: true })).toMatchObject({
      parameterKey: undefined,
      isAnswered: false,
      attributeType: '',
      typeInSearch: '',
    });
  });

  test('does not write search filter settings into an advertisement', () => {
    const filter = {
      attribute_search_name: { ar: 'السعر', en: 'Price' },
      type_in_search: 'TextField',
      show_in_search: false,
      arrange_in_search: 2,
      is_required_in_search: false,
      from_to_textfield: true,
    };
    const attribute = attributeOf({ attribue_type: 'Dropdown', ...filter });
    expect(attribute).toMatchObject({
      attributeSearchName: { en: 'Price' },
      typeInSearch: 'TextField',
      arrangeInSearch: 2,
      fromToTextfield: true,
    });
    expect(Object.keys(attribute.toMap()).filter((key) => key in filter)).toEqual([]);
  });

  test('applies a dependent attribute only for the matching answer of its parent', () => {
    const parent = new Attributes({ relatedId: 'kind' });
    const child = new Attributes({ relatedId: 'kind', isChild: true, relatedSelectedValue: 'Villa' });
    const anyAnswer = new Attributes({ relatedId: 'kind', isChild: true });
    const page = new Pages({ attributes: [parent, child, anyAnswer] });
    const applying = (answer: Name[]) => {
      parent.values = answer;
      return page.attributes.map((attribute) => page.applies(attribute));
    };
    expect(applying([])).toEqual([true, false, false]);
    expect(applying([new Name({ ar: 'شقة', en: 'Flat' })])).toEqual([true, false, true]);
    expect(applying([new Name({ ar: 'فيلا', en: 'Villa' })])).toEqual([true, true, true]);
  });
});

test('options and month names are shown in the app language', async () => {
  const shown = () => [new Name({ ar: 'فيلا', en: 'Villa' }).localized, ...[0, 1, 12, 13].map(getMonthName)];
  await language.change('en_US');
  expect(shown()).toEqual(['Villa', undefined, 'January', 'December', undefined]);
  await language.change('ar_SA');
  expect(shown()).toEqual(['فيلا', undefined, 'يناير', 'ديسمبر', undefined]);
});
