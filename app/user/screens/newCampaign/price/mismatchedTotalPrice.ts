import type { Campaign } from '#core/models/Campaign.ts';

/**
 * Calculates the total price from the area and the price per square metre. Returns undefined if the entered `price` is
 * about the same. `tolerance` is the largest allowed difference: 0.03 means 3%.
 */
export function mismatchedTotalPrice(
  { area = 0, price = 0, districtPrice = 0 }: Pick<Campaign, 'area' | 'price' | 'districtPrice'>,
  tolerance = 0.03,
): number | undefined {
  const total = Math.round(area * districtPrice);
  // Allow small differences, because users often round the price per square metre, for example from 1,555 to 1,600.
  return total > 0 && Math.abs(total - price) > total * tolerance ? total : undefined;
}
