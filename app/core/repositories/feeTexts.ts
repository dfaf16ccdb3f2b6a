import { tr } from '../localization/tr.ts';
import type { Commission } from '../models/Commission.ts';
import type { ListingCategory } from '../models/ListingCategory.ts';

/**
 * Returns texts for the fee tables: the commission for a sale and for a yearly rental. Each comes from the last
 * category that has such a commission, and is undefined if there is none.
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
