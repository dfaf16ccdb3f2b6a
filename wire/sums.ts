// What a payment comes to. The app shows it, and the services check it.

type Discount = { type: string | undefined; amount: number | undefined };

/** To the smallest coin, so that what is shown is what is paid. */
export function roundedSum(sum: number): number {
  return Math.round((sum + Number.EPSILON) * 100) / 100;
}

/** What a coupon takes off. Absent for one of a kind that is not known. */
export function discountOf({ type, amount = 0 }: Discount, price: number): number | undefined {
  if (type === 'percentage') return roundedSum(price * (amount / 100));
  if (type === 'fixed') return amount;
  return undefined;
}
