// What can be paid for: where it is stored, who can owe it, what becomes of it, and where its price stands.

import { type Path, ServiceError } from '#wire/documents.ts';
import type { StoredMap } from '#wire/values.ts';
import type { Transaction } from '../Services.ts';

export type Payment = {
  /** Who pays. */
  uid: string;
  paymentCase: string;
  /** The path of the paid item; a subscription is paid for at the person's own document. */
  item: Path;
};

export type Paid = Payment & {
  /** Of the payment itself, or of the transfer. */
  id: string;
  /** Before any discount. */
  price: number;
};

type Fee = {
  collection: string;
  /** The keys of the item that name who can owe it. */
  owedBy: string[];
  /** What the item becomes once it is paid. With a subscription nothing changes by itself. */
  becomes?: StoredMap;
  /** The key of the number by which people know the item. */
  number?: string;
  /** The key of the price on the payer's movement. */
  price: 'commission' | 'item_price';
  /** And on the item, where it stays as it was ordered. */
  itemPrice?: string;
  /** The key of the item that names who owes only a part of that: as much as their movement says. */
  partOwedBy?: string;
  /** And where it is the same for all. */
  listed?: { path: Path; key: string };
  /** Nobody owes it before it is paid, so its movement comes with the payment. */
  isPaidAtOnce?: boolean;
};

const isPaid = { is_paid: true };
const commission: Fee = {
  collection: 'campaigns',
  owedBy: ['advertiser_uid'],
  becomes: isPaid,
  number: 'campaign_number',
  price: 'commission',
};
const order: Fee = {
  collection: 'orders',
  owedBy: ['user_uid', 'provider_uid'],
  becomes: isPaid,
  number: 'order_number',
  price: 'item_price',
  itemPrice: 'offer_price',
};
const request: Omit<Fee, 'collection' | 'owedBy'> = { becomes: isPaid, price: 'item_price', itemPrice: 'price' };
const subscription: Fee = { collection: 'users', owedBy: ['uid'], price: 'item_price' };

/** By payment case. */
const fees: Record<string, Fee> = {
  CampaignCommission: commission,
  DeletedCampaignCommission: commission,
  SpecialCampaign: {
    ...commission,
    // An advertisement's "is_paid" is about the commission alone.
    becomes: { campaign_type: 'special' },
    listed: { path: 'configurations/campaign_settings', key: 'special' },
    isPaidAtOnce: true,
  },
  OrderCommission: { ...order, partOwedBy: 'provider_uid' },
  OrderPrice: order,
  SponsoredAdsPrice: { ...request, collection: 'sponsored_ads', owedBy: ['user_id'], number: 'campaign_number' },
  AccountVerification: { ...request, collection: 'verification', owedBy: ['uid'] },
  BecomeInvestor: subscription,
  MajorAdsPrices: subscription,
  ProfessionalismAdsPrices: subscription,
  SpecialAdsPrices: {
    ...subscription,
    listed: { path: 'configurations/ads_prices/offices_companies/special', key: 'price' },
    isPaidAtOnce: true,
  },
  RentAdsPrices: subscription,
  SellAdsPrices: subscription,
};

export function feeOf(paymentCase: string): Fee {
  const fee = Object.hasOwn(fees, paymentCase) ? fees[paymentCase] : undefined;
  if (!fee) throw new ServiceError('invalid', `Nothing is paid for as "${paymentCase}".`);
  return fee;
}

/** Fails when there is no such item. */
export async function readItem({ read }: Transaction, { paymentCase, item: path }: Payment): Promise<StoredMap> {
  const { collection } = feeOf(paymentCase);
  const [place, , ...deeper] = path.split('/');
  const item = place === collection && deeper.length === 0 ? await read(path) : undefined;
  if (!item) throw new ServiceError('missing', `There is nothing at "${path}" to pay for.`);
  return item;
}

/** Fails too when it is not theirs to pay. */
export async function readOwed(documents: Transaction, payment: Payment): Promise<StoredMap> {
  const item = await readItem(documents, payment);
  if (!feeOf(payment.paymentCase).owedBy.some((key) => item[key] === payment.uid))
    throw new ServiceError('missing', `There is nothing at "${payment.item}" for them to pay.`);
  return item;
}

/** What the person still owes for the item. */
export async function unpaidMovements(documents: Transaction, payment: Payment) {
  return (await movementsFor(documents, payment)).filter(({ data }) => data.is_paid !== true);
}

/** Whether they have paid for it and owe nothing more. A subscription can be paid for again at any time. */
export async function isPaidFor(documents: Transaction, payment: Payment): Promise<boolean> {
  const movements = await movementsFor(documents, payment);
  return movements.length > 0 && movements.every(({ data }) => data.is_paid === true) && hasBecome(documents, payment);
}

/** Whether the item is already what paying for it makes of it. */
export async function hasBecome(documents: Transaction, payment: Payment): Promise<boolean> {
  const { becomes } = feeOf(payment.paymentCase);
  const item = await readOwed(documents, payment);
  return becomes !== undefined && Object.entries(becomes).every(([key, value]) => item[key] === value);
}

/** What stands on the person's list for this fee, paid or not. */
export async function movementsFor({ query }: Transaction, { uid, paymentCase, item }: Payment) {
  const movements = await query({
    collection: `users/${uid}/financial_movement`,
    where: [{ key: 'item_reference', is: 'equal', value: item }],
  });
  return movements.filter(({ data }) => isSameFee(data.payment_case, paymentCase));
}

/** An advertisement's commission stays one fee when the advertisement is deleted. */
export function isSameFee(paymentCase: unknown, other: unknown): boolean {
  const [one, two] = [paymentCase, other].map((name) =>
    name === 'DeletedCampaignCommission' ? 'CampaignCommission' : name,
  );
  return one === two;
}
