import { language } from '../../localization/language.ts';
import { tr } from '../../localization/tr.ts';
import type { Campaign } from '../../models/Campaign.ts';
import type { ListingCategory } from '../../models/ListingCategory.ts';

/** Name of the advertisement's category. Taken from the advertisement's search data if the category is not loaded. */
export function categoryName({ searchData }: Campaign, category: ListingCategory | undefined): string {
  const fallback = searchData?.[`category_${language.code}`];
  return category?.name?.localized || (typeof fallback === 'string' && fallback) || tr('unknown');
}
