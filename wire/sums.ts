// Calculates the amounts of payments. The app displays them, and the services check them.

type Discount = { type: string | undefined; amount: number | undefined };

/** Rounds to the smallest coin, so that the displayed amount is exactly what is paid. */
export function roundAmount(sum: number): number {
  return Math.round((sum + Number.EPSILON) * 100) / 100;
}

/** Returns the amount that a coupon deducts from a price. Returns undefined if the type of the coupon is unknown. */
export function discountOf({ type, amount = 0 }: Discount, price: number): number | undefined {
  if (type === 'percentage') return roundAmount(price * (amount / 100));
  if (type === 'fixed') return amount;
  return undefined;
}
