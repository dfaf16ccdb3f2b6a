import type { Campaign } from '#core/models/Campaign.ts';

/** What all metres of some land cost together, where its price says something else. */
export function sumOfMetres(
  { area = 0, price = 0, districtPrice = 0 }: Pick<Campaign, 'area' | 'price' | 'districtPrice'>,
  rounding = 0.03,
): number | undefined {
  const sum = Math.round(area * districtPrice);
  // The price of a metre is often rounded, such as 1,555 to 1,600.
  return sum > 0 && Math.abs(sum - price) > sum * rounding ? sum : undefined;
}
