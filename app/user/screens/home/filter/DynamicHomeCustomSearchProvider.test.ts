import { expect, test, vi } from 'vitest';
import type { Attributes } from '#core/models/Attributes.ts';
import type { ListingCategory } from '#core/models/ListingCategory.ts';
import { CampaignsRepo } from '#core/repositories/campaigns/CampaignsRepo.ts';
import { setAnswers, textAnswer } from '#core/widgets/attributes/answers.ts';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import { newId } from '#wire/newId.ts';
import type { StoredMap } from '#wire/values.ts';
import { DynamicHomeCustomSearchProvider } from './DynamicHomeCustomSearchProvider.ts';

const services = await servicesForTests();

test('filters for a category and for the fields of its form find the matching advertisements', async () => {
  const code = uniqueId('cat_');
  const documents: [path: string, data: StoredMap][] = [
    [
      `categories/${code}`,
      { code, deleted: false, pages: [{ attributes: [{ attribue_type: 'Switch', parametar_key: 'pool' }] }] },
    ],
    ...[
      { description: 'dear, with a pool', price: 200_000, pool: 'true' },
      { description: 'cheap, with a pool', price: 99_999, pool: 'true' },
      { description: 'dear, without', price: 200_000, pool: null },
    ].map((campaign): [string, StoredMap] => {
      const id = newId();
      return [`campaigns/${id}`, { id, area: 100, is_active: true, category_code: code, ...campaign }];
    }),
  ];
  await services.documents.write(...documents.map(([path, data]) => ({ kind: 'replace' as const, path, data })));

  const close = vi.fn();
  const filter = new DynamicHomeCustomSearchProvider(close);
  await filter.start();
  const row = (key: string) => filter.searchAttributes.find(({ parameterKey }) => parameterKey === key) as Attributes;
  const found = async () => {
    filter.applySearch();
    const { items } = await CampaignsRepo.instance.getDynamicFilteredCampaigns(close.mock.lastCall?.[0]);
    return items.map(({ description }) => description).sort();
  };
  filter.selectCategory(filter.categories.value?.find((category) => category.code === code) as ListingCategory);
  expect(filter.isApplySearchEnabled).toBe(false);
  setAnswers(row('price'), { searchFrom: '100000' });
  expect(filter.isApplySearchEnabled).toBe(true);
  expect(await found()).toEqual(['dear, with a pool', 'dear, without']);
  setAnswers(row('pool'), { values: textAnswer('true') });
  expect(await found()).toEqual(['dear, with a pool']);

  // The maximum price is lower than the minimum.
  close.mockClear();
  setAnswers(row('price'), { searchTo: '5000' });
  filter.applySearch();
  expect(close).not.toHaveBeenCalled();
});
