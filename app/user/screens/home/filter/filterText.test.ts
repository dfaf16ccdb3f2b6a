import { expect, test } from 'vitest';
import { tr } from '#core/localization/tr.ts';
import { Attributes } from '#core/models/Attributes.ts';
import { Name } from '#core/models/Name.ts';
import { filterText } from './filterText.ts';

const row = (parameterKey: string, title: string, more: Partial<Attributes>) =>
  new Attributes({ parameterKey, title: Name.ofText(title), ...more });
const values = (...texts: string[]) => ({ values: texts.map((text) => Name.ofText(text)) });
const limits = (searchFrom: string, searchTo: string) => ({ fromToTextfield: true, searchFrom, searchTo });

test('describes ranges first and adds titles to values that are unclear without them', () => {
  const filter = [
    row('floor_no', 'الدور', values('الأول')),
    row('pool', 'مسبح', values('true')),
    row('bedrooms', 'غرف النوم', values('2')),
    row('campaign_ownership', 'علاقة المعلن', values('مالك')),
    row('area', 'المساحة', limits('100', '')),
    row('price', 'filter_rent_price', limits('', '40000')),
    row('frontage', 'الواجهة', limits('5', '10')),
  ];
  const told = [
    `المساحة: ${tr('from_limit')} 100`,
    `${tr('price')}: ${tr('up_to_limit')} 40,000`,
    'الواجهة: 5 – 10',
    'الدور: الأول',
    'مسبح',
    'غرف النوم: 2',
    'مالك',
  ];
  expect(filterText(filter).split(' · ')).toEqual(told);
});
