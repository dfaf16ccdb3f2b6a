// What advertisers owe for a deal.

import { ServiceError } from '#wire/documents.ts';
import { roundedSum } from '#wire/sums.ts';
import { numberIn } from '../../localization/numbers.ts';
import type { Campaign } from '../../models/Campaign.ts';
import type { ListingCategory } from '../../models/ListingCategory.ts';
import { AdsPricesRepo } from '../AdsPricesRepo.ts';
import { KnownCategories } from '../KnownCategories.ts';

type Deal = Pick<Campaign, 'periodIn' | 'price'>;
type Terms = Pick<ListingCategory, 'categoryType' | 'commission' | 'categoryPrice'>;

/** In riyals, by what is laid down now. Fails when that cannot be read. */
export async function findCommission(campaign: Campaign): Promise<number> {
  await KnownCategories.instance.readAgain();
  const category = KnownCategories.instance.categoryOf(campaign);
  if (!category) throw new ServiceError('missing', 'The category of the campaign is unknown.');
  const fees = category.categoryType === 'rent' ? 'rental_fees' : 'selling_fees';
  const flatFee = await AdsPricesRepo.instance.getOwnersDoc(fees);
  return commissionOf(campaign, category, flatFee?.price);
}

/** "sales", or how often the tenant pays. Where that was left open, a rent is one by the year, as it is announced. */
export const kindOfDeal = (deal: Pick<Deal, 'periodIn'>, category: Pick<Terms, 'categoryType'> | undefined) =>
  deal.periodIn(category) ?? (category?.categoryType === 'rent' ? 'yearly' : 'sales');

/**
 * By the category's rule for such a deal, or else the flat fee, or the category's own price where there is none. Fails
 * when what is laid down is no number.
 */
export function commissionOf(deal: Deal, category: Terms, flatFee: string | undefined): number {
  const kind = kindOfDeal(deal, category);
  const rule = category.commission?.find(({ key }) => key?.toLowerCase() === kind);
  // The fee tables leave out what is let by the day or the week.
  if (!rule && ['daily', 'weekly', 'weakly'].includes(kind)) return 0;
  if (!rule) return amountIn(flatFee ?? category.categoryPrice);
  const value = amountIn(rule.value);
  return rule.type === 'fixed' ? value : roundedSum((value * (deal.price ?? 0)) / 100);
}

/** Prices are texts, such as "1,500". Where nobody has named one, nothing is charged. */
function amountIn(text = '0'): number {
  const amount = numberIn(text);
  if (amount === undefined || amount < 0) throw new TypeError('A fee is no number.');
  return amount;
}
