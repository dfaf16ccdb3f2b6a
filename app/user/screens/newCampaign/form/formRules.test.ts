import { expect, test } from 'vitest';
import { Attributes } from '#core/models/Attributes.ts';
import { Name } from '#core/models/Name.ts';
import { Pages } from '#core/models/Pages.ts';
import { UrlFile } from '#core/models/UrlFile.ts';
import { followAnswers, typedAnswer } from '#core/widgets/attributes/answers.ts';
import { isAsked, isWorkedOut, openFields, settleAnswers } from './formRules.ts';

const required = { isRequired: true };
const hidden = { isHidden: true };
const files = { urlFiles: [new UrlFile({ url: 'front', urlType: 'IMAGE' })] };

function field(parameterKey: string, answer = '', more: Partial<Attributes> = {}): Attributes {
  const values = typedAnswer(answer);
  return followAnswers(new Attributes({ attributeType: 'TextField', parameterKey, values, ...more }));
}
const pool = (answer = '', more = {}) => field('pool', answer, { attributeType: 'Switch', relatedId: 'pool', ...more });
const poolKind = (answer = '', more = {}) =>
  field('kind', answer, { isChild: true, relatedId: 'pool', relatedSelectedValue: 'true', ...more });

test.each<[string, boolean, Attributes[]]>([
  ['nothing that is required', true, [field('view')]],
  ['a required text', false, [field('view', '', required)]],
  ['a required text that is hidden', true, [field('view', '', { ...required, ...hidden })]],
  ['a required field of an unknown kind', true, [field('view', '', { ...required, attributeType: 'Hologram' })]],
  ['a required place that has no name', true, [field('city', '', { ...required, attributeType: 'Map_City' })]],
  ['a child of what was not said', true, [pool(), poolKind('', required)]],
  ['a child that must be answered', false, [pool('true'), poolKind()]],
  ['a child that is answered', true, [pool('true'), poolKind('Indoor')]],
  ['a child of another answer', true, [pool('empty'), poolKind('', required)]],
  ['a child that is 0', true, [pool('true'), poolKind('0', { textfieldType: 'number' })]],
  ['a switch below a switch', true, [pool('true'), poolKind('', { attributeType: 'Switch' })]],
  ['required pictures', false, [field('media', '', { ...required, attributeType: 'Select_Images' })]],
  [
    'required pictures that are there',
    true,
    [field('media', '', { ...required, ...files, attributeType: 'Select_Images' })],
  ],
])('whether a page is complete: %s', (_, expected, attributes) => {
  expect(openFields(new Pages({ attributes })).length === 0).toBe(expected);
});

test('hides fields that can’t be edited when editing a campaign', () => {
  const terms = field('terms', '', { canEditAttribute: false });
  const page = new Pages({ attributes: [terms] });
  expect([isAsked(page, terms), isAsked(page, terms, { isEdit: true })]).toEqual([true, false]);
});

const prices = (price: string, area: string, pricePerMetre = '') => [
  field('price', price),
  field('area', area),
  field('district_price', pricePerMetre),
];

test.each<[string, Attributes[], answers: string[]]>([
  ['what no longer applies goes, but for files', [pool(), poolKind('Indoor', files)], ['', '']],
  ['what applies stays', [pool('true'), poolKind('Indoor')], ['true', 'Indoor']],
  ['the price of a square metre', prices('500000', '250'), ['500000', '250', '2000.00']],
  ['a new price of a square metre', prices('500000', '200', '2000.00'), ['500000', '200', '2500.00']],
  ['without an area, the typed one', prices('500000', '0', '7'), ['500000', '0', '7']],
  ['without a price that is a number', prices('much', '250', '7'), ['much', '250', '7']],
])('dependent answers after a change: %s', (_, attributes, answers) => {
  const page = new Pages({ attributes });
  settleAnswers(page, undefined);
  expect(page.attributes.map(({ answer }) => answer?.en ?? '')).toEqual(answers);
  expect(isWorkedOut(page, attributes.at(-1) as Attributes)).toBe(answers.at(-1)?.endsWith('.00') ?? false);
  if (!answers[0]) expect(attributes[1]?.urlFiles).toHaveLength(1);
});

test('hides a parent field on the campaign’s page while a child field is answered', () => {
  const categoryPage = new Pages({ attributes: [pool('', { isHiddenInDetails: false })] });
  const [parent, child] = [pool('true'), poolKind('Indoor')];
  const page = new Pages({ attributes: [parent, child] });
  const isHidden = () => {
    settleAnswers(page, categoryPage);
    return parent.isHiddenInDetails;
  };
  expect(isHidden()).toBe(true);
  child.values = [];
  expect(isHidden()).toBe(false);
  Object.assign(child, { values: [Name.ofText('Indoor')] });
  parent.isRequired = true;
  expect(isHidden()).toBe(false);

  parent.isHiddenInDetails = true;
  settleAnswers(page, undefined);
  expect(parent.isHiddenInDetails).toBe(true);
});
