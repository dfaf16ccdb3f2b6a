import { tr } from '../localization/tr.ts';
import type { Commission } from '../models/Commission.ts';
import type { ListingCategory } from '../models/ListingCategory.ts';

/**
 * Describes what a sale and a yearly rental cost the advertiser, for the fee tables. If several categories have a
 * commission, the last one is used.
 */
export function feeTexts(categories: Pick<ListingCategory, 'commission'>[]): {
  selling: string | undefined;
  rental: string | undefined;
} {
  const commissions = categories.flatMap(({ commission = [] }) => commission).filter(({ value }) => value);
  const selling = commissions.findLast(({ key }) => key === 'sales');
  const rental = commissions.findLast(({ key }) => key === 'yearly');
  return {
    selling: selling && (selling.type === 'percentage' ? asPercentage(selling) : asAmount(selling)),
    rental: rental && (rental.type === 'fixed' ? asAmount(rental) : asPercentage(rental)),
  };
}

const asPercentage = ({ value }: Commission) => `${value} % `;
const asAmount = ({ value }: Commission) => `${value} ${tr('rial')} `;
