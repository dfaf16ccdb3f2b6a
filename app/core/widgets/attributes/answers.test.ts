import { autorun } from 'mobx';
import { expect, test } from 'vitest';
import { language } from '../../localization/language.ts';
import { Attributes } from '../../models/Attributes.ts';
import { Name } from '../../models/Name.ts';
import { UrlFile } from '../../models/UrlFile.ts';
import {
  chosenItems,
  makeAnswersObservable,
  numberFieldProps,
  setAnswers,
  steppedAnswer,
  textAnswer,
} from './answers.ts';
import { removeMedia } from './mediaAnswers.ts';

const names = (...texts: string[]) => texts.map((text) => new Name({ ar: `عربي ${text}`, en: text }));

test.each<[string, Partial<Attributes>, boolean]>([
  ['an optional attribute without an answer', {}, true],
  ['a required attribute without an answer', { isRequired: true }, false],
  ['a required attribute with an answer', { isRequired: true, values: names('Villa') }, true],
  ['the number 0', { isRequired: true, textfieldType: 'number', values: textAnswer('00') }, false],
  ['the number 5', { isRequired: true, textfieldType: 'number', values: textAnswer('5') }, true],
  ['a number with 20 digits', { isRequired: true, textfieldType: 'number', values: textAnswer('9'.repeat(20)) }, false],
  ['the text "0"', { isRequired: true, textfieldType: 'string', values: textAnswer('0') }, true],
  ['a text of spaces', { isRequired: true, textfieldType: 'string', values: textAnswer('  ') }, false],
  ['optional terms that are not accepted', { parameterKey: 'terms_condition' }, false],
])('reports whether the attribute lets the form continue: %s', (_what, values, isAnswered) => {
  expect(new Attributes({ attributeType: 'TextField', ...values }).isAnswered).toBe(isAnswered);
});

test('observers of an attribute react to new answers, which are stored exactly as typed', () => {
  const attribute = makeAnswersObservable(Attributes.fromMap({ attribue_type: 'TextField', is_required: true }));
  const seen: boolean[] = [];
  autorun(() => seen.push(makeAnswersObservable(attribute).isAnswered));
  setAnswers(attribute, { values: textAnswer(' فيلا ') });
  setAnswers(attribute, { values: textAnswer(' ') });
  expect(seen).toEqual([false, true, false]);
  setAnswers(attribute, { values: textAnswer(' فيلا ') });
  expect(attribute.changes()).toEqual({ values: [{ ar: ' فيلا ', en: ' فيلا ' }] });
});

test('the numbers of a counter are stored as its choices, even without an answer', () => {
  const counter = Attributes.fromMap({ attribue_type: 'Counter', max_counter: 2 });
  const items = [
    { ar: '0', en: '0' },
    { ar: '1', en: '1' },
  ];
  expect(makeAnswersObservable(counter).changes()).toEqual({ items });
});

test.each([
  ['ريال', 'R.S', true],
  ['ر.س', 'SAR', true],
  ['متر', 'meters', false],
])('a number with the unit "%s" or "%s" gets thousands separators while typing: %s', async (ar, en, hasCommas) => {
  const attribute = new Attributes({ counterHint: new Name({ ar, en }) });
  const inArabic = numberFieldProps(attribute).hasThousandsSeparators;
  await language.change('en_US');
  const inEnglish = numberFieldProps(attribute).hasThousandsSeparators;
  await language.change('ar_SA');
  expect([inArabic, inEnglish]).toEqual([hasCommas, hasCommas]);
});

test('stored answers are matched to choices by their English text', () => {
  const items = names('STC', 'Mobily', 'Zain');
  const values = [new Name({ ar: 'زين', en: 'Zain' }), new Name({ en: 'STC' }), new Name({ en: 'Gone' })];
  expect(chosenItems(new Attributes({ items, values }))).toEqual([items[0], items[2]]);
});

test('removing one stored photo or video keeps the others', () => {
  const stored = (url: string, urlType: string) => new UrlFile({ url, urlType });
  const urlFiles = [stored('hall', 'IMAGE'), stored('tour', 'VIDEO'), stored('pool', 'IMAGE'), stored('roof', 'IMAGE')];
  const attribute = new Attributes({ attributeType: 'Select_Images', urlFiles });
  const remainingUrls = () => attribute.urlFiles.map(({ url }) => url);
  removeMedia(attribute, { kind: 'image', index: 1 });
  expect(remainingUrls()).toEqual(['hall', 'tour', 'roof']);
  removeMedia(attribute, { kind: 'video', index: 0 });
  expect(remainingUrls()).toEqual(['hall', 'roof']);
});

const withNoneText = { initialValue: new Name({ ar: 'لا يوجد', en: 'None' }), maxCounter: 3 };
const floors = { items: names('Ground', 'First', 'Second') };

test.each<[string, Partial<Attributes>, steps: string, answer: string | undefined, possibleSteps: string]>([
  ['starts at 0, which does not count as an answer', {}, '', undefined, '+'],
  ['counts up and down', {}, '++-', '1', '+-'],
  ['has no answer after it has returned to 0', {}, '+-', undefined, '+'],
  ['stops at the maximum', {}, '+'.repeat(19), '19', '-'],
  ['with a text for "none" has 1 as its first number', withNoneText, '+', '1', '+-'],
  ['with a text for "none" has no answer after it has returned to the text', withNoneText, '+-', undefined, '+'],
  ['with a text for "none" stops at the maximum', withNoneText, '+++', '3', '-'],
  ['with choices starts at the first one', floors, '+', 'First', '+-'],
  ['continues from a stored answer', { ...floors, values: [new Name({ en: 'First' })] }, '+', 'Second', '-'],
])('a counter %s', (_what, values, steps, expected, possibleSteps) => {
  const attribute = new Attributes(values);
  const next = (step: string) => steppedAnswer(attribute, step === '+' ? 1 : -1);
  for (const step of steps) attribute.values = next(step) as Name[];
  expect(attribute.answer?.en).toBe(expected);
  expect([...'+-'].filter(next).join('')).toBe(possibleSteps);
});
