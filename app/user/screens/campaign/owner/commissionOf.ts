import { getEnglishNumbersFromArabic } from '#core/localization/numbers.ts';
import type { Campaign } from '#core/models/Campaign.ts';
import type { ListingCategory } from '#core/models/ListingCategory.ts';

type Deal = Pick<Campaign, 'rentType' | 'price'>;
type Terms = Pick<ListingCategory, 'commission' | 'categoryPrice'>;

/**
 * What the advertiser owes for a deal, in riyals: by the category's rule for such a deal, or else the flat fee, or the
 * category's own price where there is none. Fails when what is laid down is no number.
 */
export function commissionOf({ rentType, price = 0 }: Deal, category: Terms, flatFee: string | undefined): number {
  const rule = category.commission?.find(({ key }) => key?.toLowerCase() === (rentType ?? 'sales'));
  if (!rule) return amountIn(flatFee ?? category.categoryPrice);
  const value = amountIn(rule.value);
  return rule.type === 'fixed' ? value : (value * price) / 100;
}

/** Prices are texts, such as "1,500". Where nobody has named one, nothing is charged. */
function amountIn(text = '0'): number {
  const amount = Number(getEnglishNumbersFromArabic(text).replaceAll(',', '').trim() || Number.NaN);
  if (!(amount >= 0 && Number.isFinite(amount))) throw new TypeError('A fee is no number.');
  return amount;
}
