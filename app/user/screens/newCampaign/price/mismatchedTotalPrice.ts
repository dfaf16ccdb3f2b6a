import type { Campaign } from '#core/models/Campaign.ts';

/** Returns the area times the price per square metre, or undefined if the entered `price` is about the same. */
export function mismatchedTotalPrice(
  { area = 0, price = 0, districtPrice = 0 }: Pick<Campaign, 'area' | 'price' | 'districtPrice'>,
  tolerance = 0.03,
): number | undefined {
  const total = Math.round(area * districtPrice);
  // Allow small differences, because users often round the price per square metre, for example from 1,555 to 1,600.
  return total > 0 && Math.abs(total - price) > total * tolerance ? total : undefined;
}
