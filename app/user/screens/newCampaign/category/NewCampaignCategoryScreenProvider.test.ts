import { afterAll, expect, test } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { Name } from '#core/models/Name.ts';
import { servicesForTests } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import { removeInapplicableAnswers } from '../features.ts';
import { NewCampaignCategoryScreenProvider } from './NewCampaignCategoryScreenProvider.ts';

const { documents } = await servicesForTests();

async function choose(campaign: Campaign, code: string) {
  const step = new NewCampaignCategoryScreenProvider(campaign);
  await step.categories.start();
  step.choose(code);
  step.applyCategory();
  return step;
}

/** The high priority sorts these categories before those of other tests, which may use the same codes. */
const category = (code: string, more: StoredMap = {}) => ({
  kind: 'replace' as const,
  path: `categories/${code}`,
  data: { code, deleted: false, priority: 1000, name: { ar: `ar ${code}`, en: `en ${code}` }, ...more },
});
afterAll(() =>
  documents.write(
    ...['cat_1', 'cat_2', 'cat_form'].map((id) => ({ kind: 'delete' as const, path: `categories/${id}` })),
  ),
);

test('changing the category back and forth keeps all answers, but hides those that do not apply', async () => {
  const page = { page_number: 1, attributes: [{ parametar_key: 'rooms', values: [] }] };
  const sale = { key: 'sales', type: 'percentage', value: '2.5' };
  await documents.write(
    category('cat_1'),
    category('cat_2'),
    category('cat_form', { pages: [page], commission: [sale] }),
  );
  const campaign = new Campaign();
  const publishedCopy = () => {
    const draft = campaign.copy();
    removeInapplicableAnswers(draft);
    return draft;
  };

  await choose(campaign, 'cat_1');
  expect(campaign).toMatchObject({ isNew: false, searchData: { category_en: 'en cat_1' } });
  const answers = { floor_no: '3', leasing: 'yearly', coverage: ['stc'], building_side_code: 'north' };
  const otherAnswers = { campaignRelationShip: 'married', rights: 'None', price: 900 } as const;
  Object.assign(campaign, otherAnswers, { moreDetails: { ...answers }, specialRequested: true });

  await choose(campaign, 'cat_2');
  expect(publishedCopy()).toMatchObject({
    specialRequested: false,
    campaignRelationShip: undefined,
    rights: 'None',
    moreDetails: { ...answers, leasing: null },
  });

  const step = await choose(campaign, 'cat_form');
  expect(campaign).toMatchObject({ isNew: true, pages: [{ pageNumber: 1 }], commissions: [sale] });
  expect(publishedCopy()).toMatchObject({ rights: undefined, price: undefined, moreDetails: undefined });
  // Answers are stored in the advertisement. They must not change the category, which all its advertisements share.
  const [rooms] = campaign.pages.flatMap(({ attributes }) => attributes);
  Object.assign(rooms ?? {}, { values: [Name.ofText('4')] });
  expect(step.selectedCategory?.attributes[0]?.values).toEqual([]);

  await choose(campaign, 'cat_1');
  expect(campaign).toMatchObject({ ...otherAnswers, isNew: false, pages: [], commissions: [], moreDetails: answers });
  await choose(campaign, 'cat_form');
  expect(campaign.pages[0]?.attributes[0]?.answer?.en).toBe('4');
});
