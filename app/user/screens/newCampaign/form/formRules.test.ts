import { expect, test } from 'vitest';
import { Attributes } from '#core/models/Attributes.ts';
import { Name } from '#core/models/Name.ts';
import { Pages } from '#core/models/Pages.ts';
import { UrlFile } from '#core/models/UrlFile.ts';
import { makeAnswersObservable, textAnswer } from '#core/widgets/attributes/answers.ts';
import { isAsked, isCalculated, unansweredFields, updateDependentAnswers } from './formRules.ts';

const required = { isRequired: true };
const hidden = { isHidden: true };
const files = { urlFiles: [new UrlFile({ url: 'front', urlType: 'IMAGE' })] };

function field(parameterKey: string, answer = '', more: Partial<Attributes> = {}): Attributes {
  const values = textAnswer(answer);
  return makeAnswersObservable(new Attributes({ attributeType: 'TextField', parameterKey, values, ...more }));
}
const pool = (answer = '', more = {}) => field('pool', answer, { attributeType: 'Switch', relatedId: 'pool', ...more });
const poolKind = (answer = '', more = {}) =>
  field('kind', answer, { isChild: true, relatedId: 'pool', relatedSelectedValue: 'true', ...more });

test.each<[string, boolean, Attributes[]]>([
  ['no required fields', true, [field('view')]],
  ['a required text without an answer', false, [field('view', '', required)]],
  ['a hidden required text without an answer', true, [field('view', '', { ...required, ...hidden })]],
  ['a required field of an unknown kind', true, [field('view', '', { ...required, attributeType: 'Hologram' })]],
  ['a required city whose name is unknown', true, [field('city', '', { ...required, attributeType: 'Map_City' })]],
  ['a required child of an unanswered field', true, [pool(), poolKind('', required)]],
  ['an unanswered child of an answered field', false, [pool('true'), poolKind()]],
  ['an answered child', true, [pool('true'), poolKind('Indoor')]],
  ['a required child that belongs to another answer', true, [pool('empty'), poolKind('', required)]],
  ['a child that is answered with 0', true, [pool('true'), poolKind('0', { textfieldType: 'number' })]],
  ['a switch as a child of a switch', true, [pool('true'), poolKind('', { attributeType: 'Switch' })]],
  ['required pictures that are missing', false, [field('media', '', { ...required, attributeType: 'Select_Images' })]],
  [
    'required pictures that have been added',
    true,
    [field('media', '', { ...required, ...files, attributeType: 'Select_Images' })],
  ],
])('whether a page is complete: %s', (_, expected, attributes) => {
  expect(unansweredFields(new Pages({ attributes })).length === 0).toBe(expected);
});

test('hides fields that can’t be edited when editing an advertisement', () => {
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
  ['answers that no longer apply are removed, but files are kept', [pool(), poolKind('Indoor', files)], ['', '']],
  ['answers that apply are kept', [pool('true'), poolKind('Indoor')], ['true', 'Indoor']],
  ['the price per square metre is calculated', prices('500000', '250'), ['500000', '250', '2000.00']],
  ['the price per square metre is updated', prices('500000', '200', '2000.00'), ['500000', '200', '2500.00']],
  ['without an area, the typed price per square metre is kept', prices('500000', '0', '7'), ['500000', '0', '7']],
  ['without a valid price, the typed price per square metre is kept', prices('much', '250', '7'), ['much', '250', '7']],
])('dependent answers after a change: %s', (_, attributes, answers) => {
  const page = new Pages({ attributes });
  updateDependentAnswers(page, undefined);
  expect(page.attributes.map(({ answer }) => answer?.en ?? '')).toEqual(answers);
  expect(isCalculated(page, attributes.at(-1) as Attributes)).toBe(answers.at(-1)?.endsWith('.00') ?? false);
  if (!answers[0]) expect(attributes[1]?.urlFiles).toHaveLength(1);
});

test('hides a parent field on the advertisement’s page while a child field is answered', () => {
  const categoryPage = new Pages({ attributes: [pool('', { isHiddenInDetails: false })] });
  const [parent, child] = [pool('true'), poolKind('Indoor')];
  const page = new Pages({ attributes: [parent, child] });
  const isHidden = () => {
    updateDependentAnswers(page, categoryPage);
    return parent.isHiddenInDetails;
  };
  expect(isHidden()).toBe(true);
  child.values = [];
  expect(isHidden()).toBe(false);
  Object.assign(child, { values: [Name.ofText('Indoor')] });
  parent.isRequired = true;
  expect(isHidden()).toBe(false);

  parent.isHiddenInDetails = true;
  updateDependentAnswers(page, undefined);
  expect(parent.isHiddenInDetails).toBe(true);
});
