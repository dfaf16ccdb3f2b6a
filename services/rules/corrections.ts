// What people may still change of something that they have sent. Their app does so when it has lost the first answer.

import { decode } from '#wire/encoding.ts';
import { Timestamp } from '#wire/values.ts';
import type { Test } from './access.ts';
import { all, keeps, whoIs } from './who.ts';

/** In milliseconds; for as long as somebody tries again. */
const aWhile = 60 * 60 * 1000;

const isFresh: Test = ({ before }) => {
  const written = decode(before?.date_time ?? null);
  return written instanceof Timestamp && Math.abs(Date.now() - written.toMillis()) < aWhile;
};

/** What its writer has only just said to others. */
export const correctedBy = (writer: string): Test => all(whoIs(writer), keeps('date_time'), isFresh);

/** Nobody has taken an order or a request up, and no payment for it is done or under way. */
export const isUntouched: Test = async ({ uid, path, before = {}, find }) => {
  const { order_status: status = 'draft', is_offered, is_approved, is_paid, is_pending } = before;
  if (status !== 'draft' || [is_offered, is_approved, is_paid, is_pending].includes(true)) return false;
  const payments = await find({
    collection: `users/${uid}/payments`,
    where: [
      { key: 'order_path', is: 'equal', value: path },
      { key: 'status', is: 'equal', value: 'Pending' },
    ],
    limit: 1,
  });
  return payments.length === 0;
};
