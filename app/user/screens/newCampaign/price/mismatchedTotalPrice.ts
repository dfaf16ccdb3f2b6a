import type { Campaign } from '#core/models/Campaign.ts';

/** Returns area × price per square metre, if the total price differs from it by more than the fraction `tolerance`. */
export function mismatchedTotalPrice(
  { area = 0, price = 0, districtPrice = 0 }: Pick<Campaign, 'area' | 'price' | 'districtPrice'>,
  tolerance = 0.03,
): number | undefined {
  const totalPrice = Math.round(area * districtPrice);
  // Allow small differences, because users often round the price per square metre, for example from 1,555 to 1,600.
  return totalPrice > 0 && Math.abs(totalPrice - price) > totalPrice * tolerance ? totalPrice : undefined;
}
