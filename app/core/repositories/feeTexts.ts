import { tr } from '../localization/tr.ts';
import type { Commission } from '../models/Commission.ts';
import type { ListingCategory } from '../models/ListingCategory.ts';

/**
 * What a deal costs the advertiser, in words, for the fee tables: a sale, and a rent by the year. The rule of the last
 * category that has one counts; without any there is no text.
 */
export function feeTexts(categories: Pick<ListingCategory, 'commission'>[]): {
  selling: string | undefined;
  rental: string | undefined;
} {
  const rules = categories.flatMap(({ commission = [] }) => commission).filter(({ value }) => value);
  const selling = rules.findLast(({ key }) => key === 'sales');
  const rental = rules.findLast(({ key }) => key === 'yearly');
  return {
    selling: selling && (selling.type === 'percentage' ? asPercentage(selling) : asAmount(selling)),
    rental: rental && (rental.type === 'fixed' ? asAmount(rental) : asPercentage(rental)),
  };
}

const asPercentage = ({ value }: Commission) => `${value} % `;
const asAmount = ({ value }: Commission) => `${value} ${tr('rial')} `;
