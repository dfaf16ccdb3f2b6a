import { expect, test } from 'vitest';
import { Attributes } from '#core/models/Attributes.ts';
import { Campaign } from '#core/models/Campaign.ts';
import { Pages } from '#core/models/Pages.ts';
import { UrlFile } from '#core/models/UrlFile.ts';
import { textAnswer } from '#core/widgets/attributes/answers.ts';
import { answersTo, rowsOf, sectionsOf, topMedia } from './formRows.ts';

const field = (parameterKey: string, answer = 'x', more: Partial<Attributes> = {}) =>
  new Attributes({ parameterKey, attributeTypeInDetails: 'Text', values: textAnswer(answer), ...more });
const media = (parameterKey: string, ...urls: string[]) =>
  field(parameterKey, '', {
    attributeTypeInDetails: 'Select_Images',
    urlFiles: urls.map((url) => new UrlFile({ url, urlType: 'IMAGE' })),
  });
const heading = (parameterKey: string, isHiddenInDetails?: boolean) =>
  field(parameterKey, '', { attributeTypeInDetails: 'Header', isHiddenInDetails });
const withForm = (...pages: Attributes[][]) =>
  new Campaign({ isNew: true, thumbnailURL: 'small', pages: pages.map((attributes) => new Pages({ attributes })) });
const keys = (rows: Attributes[]) => rows.map(({ parameterKey }) => parameterKey).join(' ');

test.each<[string, Attributes[][], string]>([
  [
    'in the order of the details page, not of the form',
    [[field('c', 'x', { arrangeOfItemInDetails: 3 })], [field('a', 'x', { arrangeOfItemInDetails: 1 })]],
    'a c',
  ],
  ['without unanswered fields and the price', [[field('a', ''), field('price', '5'), field('b')]], 'b'],
  [
    'without "no" and 0, unless the field is required or always shown',
    [
      [
        field('a', '0'),
        field('b', 'false'),
        field('c', '0', { isRequired: true }),
        field('d', '0', { isHiddenInDetails: false }),
        field('e', 'x', { isHiddenInDetails: true }),
      ],
    ],
    'c d',
  ],
  [
    'headings that are always shown or have an answer',
    [[heading('a'), heading('b', false), field('c', 'x', { attributeTypeInDetails: 'Header' })]],
    'b c',
  ],
  ['pictures below the first media field, if there are any', [[media('a', '1'), media('b'), media('c', '2')]], 'c'],
  ['without fields of an unknown type', [[field('a', 'x', { attributeTypeInDetails: 'Hologram' })]], ''],
])('the rows of a form: %s', (_, pages, expected) => {
  expect(keys(rowsOf(withForm(...pages)))).toBe(expected);
});

test('starts a new section for each page, heading, long text and media field', () => {
  const story = field('story', 'x', { attributeTypeInDetails: 'Required Text' });
  const form = [
    media('top', '0'),
    heading('one', false),
    field('a'),
    story,
    field('b'),
    heading('two', false),
    heading('three', false),
    field('c'),
  ];
  const sections = sectionsOf(
    withForm(
      form,
      [field('d'), heading('four', false)],
      [media('e', '1'), field('f'), heading('five', false), field('pool', 'false')],
      [field('g')],
    ),
  );
  expect(sections.map(({ heading, rows }) => `${heading?.parameterKey}: ${keys(rows)}`)).toEqual([
    'one: a',
    'undefined: story',
    'undefined: b',
    'three: c',
    'undefined: d',
    'four: e',
    'undefined: f',
    'undefined: g',
  ]);
});

test('shows the location of the advertisement instead of the one stored in the form', () => {
  const city = field('city', 'City 96', { attributeType: 'Map_City' });
  const campaign = withForm([city, field('address', '', { attributeType: 'Map_address' })]);
  expect(answersTo(campaign, city)).toBe(city.values);
  Object.assign(campaign, { searchData: { city_ar: 'جدة' }, locationName: 'حي النعيم' });
  expect(rowsOf(campaign).map((row) => answersTo(campaign, row)[0]?.en)).toEqual(['جدة', 'حي النعيم']);
});

test('shows the first media field at the top of the page, or another picture if the field is empty', () => {
  expect(topMedia(withForm([media('a', '1', '2'), media('b', '3')])).imagesURLs).toEqual(['1', '2']);
  const hidden = Object.assign(media('a', '1'), { isHiddenInDetails: true });
  expect(topMedia(withForm([hidden, media('b'), media('c', '2', '3')])).imagesURLs).toEqual(['2']);
  const bare = withForm([media('a')]);
  expect(topMedia(bare).imagesURLs).toEqual(['small']);
  expect(bare.pages[0]?.attributes[0]?.urlFiles).toEqual([]);

  const [front, garden] = [new File([], 'front.jpg'), new File([], 'garden.jpg')];
  const draft = withForm([media('a'), Object.assign(media('b'), { pickedFiles: [front, garden] })]);
  expect(topMedia(Object.assign(draft, { thumbnailURL: '' })).pickedFiles).toEqual([front]);
});
