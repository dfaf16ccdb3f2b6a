import { language } from '../../localization/language.ts';
import { tr } from '../../localization/tr.ts';
import type { Campaign } from '../../models/Campaign.ts';
import type { ListingCategory } from '../../models/ListingCategory.ts';

/** What kind of property it is. Without the category at hand, by the name that the search knows it by. */
export function categoryName({ searchData }: Campaign, category: ListingCategory | undefined): string {
  const known = searchData?.[`category_${language.code}`];
  return category?.name?.shown || (typeof known === 'string' && known) || tr('unknown');
}
