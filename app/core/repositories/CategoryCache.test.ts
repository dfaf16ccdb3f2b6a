import { expect, test, vi } from 'vitest';
import { servicesForTests, uniqueId } from '#testing/services.ts';
import { Campaign } from '../models/Campaign.ts';
import { CategoriesRepo } from './CategoriesRepo.ts';
import { CategoryCache } from './CategoryCache.ts';

test('an advertisement with an unknown category makes the categories reload once', async () => {
  const { documents } = await servicesForTests();
  const known = CategoryCache.instance;
  await known.load();
  const code = uniqueId('category');
  const data = { code, category_type: 'sale', name: { ar: 'فيلا', en: 'Villa' } };
  await documents.write({ kind: 'replace', path: `categories/${code}`, data });
  const campaign = new Campaign({ categoryCode: code });
  const failing = vi.spyOn(CategoriesRepo.instance, 'getAllCategoriesIncludingSuspended').mockRejectedValue('offline');
  expect(known.categoryOf(campaign)).toBeUndefined();
  await expect(known.reload()).rejects.toBe('offline');
  failing.mockRestore();
  await vi.waitFor(() => expect(known.categoryOf(campaign)?.name?.en).toBe('Villa'));

  const read = vi.spyOn(CategoriesRepo.instance, 'getAllCategoriesIncludingSuspended');
  const unknown = new Campaign({ categoryCode: uniqueId('gone') });
  for (const _time of ['first', 'second']) {
    known.categoryOf(unknown);
    await known.load();
  }
  expect(read).toHaveBeenCalledOnce();
  read.mockRestore();
});
