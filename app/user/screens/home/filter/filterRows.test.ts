import { describe, expect, test } from 'vitest';
import { Attributes } from '#core/models/Attributes.ts';
import { ListingCategory } from '#core/models/ListingCategory.ts';
import { Name } from '#core/models/Name.ts';
import { Pages } from '#core/models/Pages.ts';
import { appliedFilter, filterRows } from './filterRows.ts';

const category = (...attributes: Partial<Attributes>[]) =>
  new ListingCategory({
    code: 'cat_1',
    pages: attributes.map((one) => new Pages({ attributes: [new Attributes(one)] })),
  });
const keysOf = (rows: Attributes[]) => rows.map(({ parameterKey, attributeType }) => parameterKey ?? attributeType);
const rowIn = (rows: Attributes[], key: string) => rows.find(({ parameterKey }) => parameterKey === key) as Attributes;

const fixed = ['Select_Category', 'campaign_type', 'area', 'price', 'campaign_ownership', 'seconds'];

describe('filter rows', () => {
  test.each<[string, ListingCategory | undefined, string[]]>([
    ['without a category', undefined, fixed],
    ['for a category without a form', new ListingCategory(), fixed],
    [
      'in the order of the form, followed by its unordered attributes',
      category(
        { parameterKey: 'rooms' },
        { parameterKey: 'floor', arrangeInSearch: 7 },
        { parameterKey: 'price', arrangeInSearch: 5 },
      ),
      ['Select_Category', 'campaign_type', 'price', 'floor', 'area', 'campaign_ownership', 'seconds', 'rooms'],
    ],
    [
      'without attributes that cannot be filtered',
      category({ parameterKey: 'media', showInSearch: false }, { attributeType: 'Switch', arrangeInSearch: 50 }),
      fixed,
    ],
  ])('%s', (_which, of, keys) => {
    expect(keysOf(filterRows(of))).toEqual(keys);
  });

  test('have the search titles, are never required, and do not modify the form of the category', () => {
    const form = { title: Name.ofText('How many rooms?'), isRequired: true };
    const rooms = { parameterKey: 'rooms', ...form, attributeSearchName: new Name({ ar: 'الغرف', en: 'Rooms' }) };
    const of = category(rooms, { parameterKey: 'floor', ...form });
    const rows = filterRows(of);
    expect(rowIn(rows, 'rooms')).toMatchObject({ title: { en: 'Rooms' }, isRequired: false });
    expect(rowIn(rows, 'floor').title?.en).toBe('How many rooms?');
    expect(of.attributes[0]).toMatchObject(form);
  });

  test('point out that rents can be yearly or monthly if there is no row for the rental period', () => {
    const titleOf = (of: ListingCategory) => rowIn(filterRows(of), 'price').title?.en;
    const period = { parameterKey: 'rent_type' };
    expect(titleOf(new ListingCategory({ categoryType: 'rent' }))).toBe('filter_rent_price');
    expect(titleOf(new ListingCategory({ categoryType: 'sale' }))).toBe('price');
    expect(titleOf(category(period).copy({ categoryType: 'rent' }))).toBe('price');
  });

  test('keep the entered values that still apply after the category has changed', () => {
    const period = (...texts: string[]) => ({
      parameterKey: 'rent_type',
      attributeType: 'Dropdown',
      items: texts.map(Name.ofText),
    });
    const chalet = filterRows(category(period('Daily', 'Yearly'), { parameterKey: 'pool' }));
    rowIn(chalet, 'price').searchFrom = '500';
    rowIn(chalet, 'pool').values = [Name.ofText('true')];
    const afterChoosing = (answer: string) => {
      rowIn(chalet, 'rent_type').values = [Name.ofText(answer)];
      const office = filterRows(category(period('Monthly', 'Yearly')), chalet);
      expect([rowIn(office, 'price').searchFrom, rowIn(office, 'pool')]).toEqual(['500', undefined]);
      return rowIn(office, 'rent_type').answer?.en;
    };
    expect([afterChoosing('Yearly'), afterChoosing('Daily')]).toEqual(['Yearly', undefined]);
  });
});

const seconds = (...date: [number, number, number]) => String(new Date(...date).getTime() / 1000);

test.each<[string, (rows: Attributes[]) => void, of: ListingCategory | undefined, Record<string, unknown>[]]>([
  ['none', () => {}, undefined, []],
  ['a category alone', () => {}, category(), [{ parameterKey: 'category_code', values: [{ en: 'cat_1' }] }]],
  [
    'a type and a lowest price',
    (rows) => {
      rowIn(rows, 'campaign_type').values = [Name.ofText('special')];
      rowIn(rows, 'price').searchFrom = '100000';
    },
    category(),
    [
      { parameterKey: 'campaign_type', values: [{ en: 'special' }] },
      { parameterKey: 'price', searchFrom: '100000', searchTo: '' },
      { parameterKey: 'category_code' },
    ],
  ],
  [
    'one day, to its last second',
    (rows) => Object.assign(rowIn(rows, 'seconds'), { searchFrom: seconds(2026, 1, 3), searchTo: seconds(2026, 1, 3) }),
    undefined,
    [
      {
        parameterKey: 'seconds',
        searchFrom: seconds(2026, 1, 3),
        searchTo: String(Number(seconds(2026, 1, 4)) - 1),
      },
    ],
  ],
])('returns the entered filters: %s', (_what, fill, of, expected) => {
  const rows = filterRows(of);
  fill(rows);
  const applied = appliedFilter(rows, of);
  expect(applied).toHaveLength(expected.length);
  expect(applied).toMatchObject(expected);
});
