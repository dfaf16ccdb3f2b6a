// How an order goes its way: the customer chooses a provider by their offer, and from there on the provider moves it.

import type { JsonMap } from '#wire/documentMessages.ts';
import type { Json } from '#wire/encoding.ts';
import { sameJson } from '#wire/sameJson.ts';
import { type OrderStep, placeOf } from '../orderSteps.ts';
import { numberIn } from '../search/numberIn.ts';
import type { Becoming, KeyTest, Test } from './access.ts';
import { areOfKinds, moment, text, truth } from './kinds.ts';
import { any, by, keeps, whoIs } from './who.ts';

/** What becomes of an offer once it is chosen. */
const chosen = ['approved', 'started', 'finished', 'completed'];
export const isChosen = ({ offer_status }: { offer_status?: unknown } = {}) => chosen.includes(offer_status as string);

/** What customers make of the other offers. */
const turnedDown = ['notAssigned', 'cancelled_by_user'];

const offerOf = (order: string | undefined, uid: string) => `orders/${order}/suggested_providers/${uid}`;

export const hasOffer: Test = async ({ uid, at, read }) =>
  uid !== undefined && (await read(offerOf(at.order, uid))) !== undefined;
export const ordersUser = by(({ order }) => `orders/${order}`, whoIs('user_uid'));

/** Other apps store the whole record as they have read it: with "no", 0 or no stars where nothing stood. */
function asRead(key: string, value: Json | undefined): Json {
  if (/(^price|_rating)$/.test(key)) return numberIn(value) ?? 0;
  if (/^(is|hide)_/.test(key)) return value ?? false;
  if (key === 'order_number' && typeof value === 'string') return value.replace('RO00', '');
  return value ?? null;
}

const saysTheSame = (key: string, one: Json | undefined, other: Json | undefined) =>
  sameJson(asRead(key, one), asRead(key, other));

/** A write that says nothing new under other keys. */
export const changesOnly =
  (...keys: string[]): Test =>
  ({ before = {}, after = {} }) =>
    Object.keys({ ...before, ...after }).every(
      (key) => keys.includes(key) || saysTheSame(key, before[key], after[key]),
    );

/** In the words in which it is stored. */
export const keepsWhatWasSaid: Becoming = ({ before = {}, after }) =>
  after &&
  Object.fromEntries(
    Object.entries(after).map(([key, value]) => {
      const stored = before[key];
      return [key, stored !== undefined && saysTheSame(key, stored, value) ? stored : value];
    }),
  );

/** Nobody takes an order out of the other's list. */
export const canBeReadByBoth = areOfKinds(
  [moment, 'finished_time cancel_date'],
  [text, 'order_status reason_cancel'],
  [truth, 'hide_order_from_user'],
  [Number.isInteger, 'order_status_number'],
);

/** What customers write of an order while it goes its way. The rest is what they have ordered. */
export const customersSteps = changesOnly(
  ...['order_status', 'order_status_number', 'reason_cancel', 'cancel_date', 'finished_time'],
  ...['provider_rating', 'client_rating', 'hide_order_from_user', 'touch', 'update_time'],
);
export const providersSteps = changesOnly(
  ...['order_status', 'order_status_number', 'finished_time', 'user_rating', 'client_rating', 'touch', 'update_time'],
);

const keepsStatus = keeps('order_status', 'order_status_number');

/** Whether both its step and the place beside it say so. */
const isAtMost = (step: OrderStep, { order_status: status, order_status_number: place }: JsonMap = {}) =>
  [placeOf(status ?? 'draft'), Number(place ?? 0)].every((at) => at >= 0 && at <= placeOf(step));
const isUntaken = (order: JsonMap | undefined) => isAtMost('cancelled_by_user', order);

/**
 * Customers cancel an order or give it to a provider. Nobody deletes one that a provider has taken, nor makes it look as if
 * none had, and how far the work is they do not say.
 */
export const isCustomersStatus: Test = any(
  keepsStatus,
  ({ before, after }) => isUntaken(before) && isAtMost('provider_approved', after),
);

/** Only whoever was chosen works on it, or has taken over what is not offered around, and the work only goes forward. */
export const isProvidersStatus: Test = any(keepsStatus, async ({ uid, at, before = {}, after = {}, read }) => {
  const place = placeOf(after.order_status);
  const isForward = place >= placeOf('started') && place >= placeOf(before.order_status);
  if (!isForward || isUntaken(before) || after.order_status_number !== place) return false;
  const offer = await read(offerOf(at.order, `${uid}`));
  return !offer || isChosen(offer);
});

/**
 * The customer chooses among those who have accepted, as long as nobody is at work. From there the provider goes forward or
 * steps back, and then has to be chosen again.
 */
export const isNextOfOffer: KeyTest = async (status, { uid, at, before, read }) => {
  if (typeof status !== 'string') return false;
  const from = before?.offer_status;
  if (uid !== at.uid && status === 'approved') {
    const { order_status: order } = (await read(`orders/${at.order}`)) ?? {};
    return from === 'accept' && placeOf(order ?? 'draft') <= placeOf('provider_approved');
  }
  if (uid !== at.uid) return !isChosen(before) && turnedDown.includes(status);
  const step = chosen.indexOf(status);
  return isChosen(before) ? status === 'cancelledByProvider' || step >= chosen.indexOf(from as string) : step < 0;
};

/** The customer has agreed to the price. */
export const isNotChosenYet: KeyTest = (price, { before }) =>
  !isChosen(before) || saysTheSame('price', before?.price, price);
