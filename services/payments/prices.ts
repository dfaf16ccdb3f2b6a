// What a fee costs. The app names a price, and it is believed only as far as the services know no better.

import { failedAs, ServiceError } from '#wire/documents.ts';
import { discountOf, roundedSum } from '#wire/sums.ts';
import type { Stored } from '#wire/values.ts';
import { priceIn } from '../priceIn.ts';
import type { Transaction } from '../Services.ts';
import { findCoupon } from './coupons.ts';
import { feeOf, type Payment } from './fees.ts';
import { checkOwed, readOwed, unpaidMovements } from './owed.ts';

export type Sums = {
  amount: number;
  /** Before the coupon. */
  original: number;
  coupon: Stored | undefined;
};

/** Prices are compared in whole riyals, since the app reads that of an order without its fraction. */
export async function checkSums(documents: Transaction, payment: Payment, { amount, original, coupon }: Sums) {
  const price = await knownPrice(documents, payment);
  if (price === undefined) return;
  const isEnough =
    Math.trunc(original) >= price && Math.trunc(amount) >= Math.trunc(await due(documents, price, coupon));
  if (!isEnough) throw new ServiceError('refused', 'This costs more.');
}

/** Whether a coupon covers all of it, or it costs nothing by itself. */
export async function isFree(documents: Transaction, payment: Payment, { original, coupon }: Sums): Promise<boolean> {
  const price = await knownPrice(documents, payment);
  if (price === undefined && !(original > 0)) return false;
  return (await due(documents, price ?? original, coupon)) === 0;
}

/** What the person has to pay today, with their coupon. Absent when nobody has named a price, or it is not theirs to pay. */
export async function sumOwed(documents: Transaction, payment: Payment, coupon: Stored | undefined) {
  try {
    await checkOwed(documents, payment);
    const price = await knownPrice(documents, payment);
    return price === undefined ? undefined : await due(documents, price, coupon);
  } catch (error) {
    if (failedAs(error, 'paid', 'deleted')) return 0;
    if (error instanceof ServiceError) return undefined;
    throw error;
  }
}

async function due(documents: Transaction, price: number, code: Stored | undefined): Promise<number> {
  const coupon = await findCoupon(documents, code);
  const discount = coupon && discountOf({ type: coupon.coupon_type, amount: coupon.coupon_amount }, price);
  return roundedSum(Math.max(0, price - (discount ?? 0)));
}

/**
 * What all pay or what stands on the item counts before the payer's movements, which are their own to write. Of several of
 * those the lowest counts. Absent when nobody has named a price.
 */
async function knownPrice(documents: Transaction, payment: Payment): Promise<number | undefined> {
  const { price, itemPrice, partOwedBy, listed } = feeOf(payment.paymentCase);
  const item = await readOwed(documents, payment);
  const owesPart = partOwedBy !== undefined && item[partOwedBy] === payment.uid;
  const laidDown =
    priceIn(listed && (await documents.read(listed.path))?.[listed.key]) ??
    priceIn(itemPrice === undefined || owesPart ? undefined : item[itemPrice]);
  if (laidDown !== undefined) return Math.trunc(laidDown);
  const named = (await unpaidMovements(documents, payment)).flatMap(({ data }) => priceIn(data[price]) ?? []);
  return named.length ? Math.trunc(Math.min(...named)) : undefined;
}
