import { expect, test } from 'vitest';
import { Campaign } from '#core/models/Campaign.ts';
import { servicesForTests } from '#testing/services.ts';
import type { StoredMap } from '#wire/values.ts';
import { NewCampaignCategoryScreenProvider } from './NewCampaignCategoryScreenProvider.ts';

const { documents } = await servicesForTests();

async function choose(campaign: Campaign, code: string) {
  const step = new NewCampaignCategoryScreenProvider(campaign);
  await step.categories.start();
  step.choose(code);
  step.write();
  return step;
}

test('another category keeps only the answers that it asks for too, and the same one keeps all', async () => {
  const category = (code: string, more: StoredMap = {}) => ({
    kind: 'replace' as const,
    path: `categories/${code}`,
    data: { code, deleted: false, name: { ar: `ar ${code}`, en: `en ${code}` }, ...more },
  });
  const page = { page_number: 1, attributes: [{ parameter_key: 'rooms', values: [] }] };
  const sale = { key: 'sales', type: 'percentage', value: '2.5' };
  await documents.write(
    category('cat_1'),
    category('cat_2'),
    category('cat_form', { pages: [page], commission: [sale] }),
  );

  const campaign = new Campaign();
  await choose(campaign, 'cat_1');
  expect(campaign).toMatchObject({ isNew: false, searchData: { category_en: 'en cat_1' } });
  Object.assign(campaign, {
    campaignRelationShip: 'married',
    moreDetails: { floor_no: '3', leasing: 'yearly', coverage: ['stc'], building_side_code: 'north' },
  });
  await choose(campaign, 'cat_1');
  expect(campaign).toMatchObject({ campaignRelationShip: 'married', moreDetails: { leasing: 'yearly' } });
  await choose(campaign, 'cat_2');
  expect(campaign.moreDetails).toEqual({ floor_no: '3', coverage: ['stc'], building_side_code: 'north' });
  expect(campaign.campaignRelationShip).toBeUndefined();

  const step = await choose(campaign, 'cat_form');
  expect(campaign).toMatchObject({ isNew: true, pages: [{ pageNumber: 1 }], commissions: [sale] });
  // What is filled in belongs to this advertisement alone.
  campaign.pages[0]?.attributes.pop();
  expect(step.chosen?.attributes).toHaveLength(1);
  await choose(campaign, 'cat_2');
  expect(campaign).toMatchObject({ isNew: false, pages: [], commissions: [] });
});
