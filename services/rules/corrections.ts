// Rules for how long users can change a document that they have created. Apps also depend on this: they send a document
// again if the response to the first request was lost.

import { decode } from '#wire/encoding.ts';
import { Timestamp } from '#wire/values.ts';
import type { Test } from './access.ts';
import { all, callerIs, keeps } from './conditions.ts';

/** How long the author of a document may correct it after its creation, in milliseconds. */
const correctionPeriodMs = 60 * 60 * 1000;

const isRecent: Test = ({ before }) => {
  const written = decode(before?.date_time ?? null);
  return written instanceof Timestamp && Math.abs(Date.now() - written.toMillis()) < correctionPeriodMs;
};

/** The author may correct a text that others can read, but only for a short time. */
export const isCorrectionBy = (authorKey: string): Test => all(callerIs(authorKey), keeps('date_time'), isRecent);

/** Whether nobody has accepted the order or approved the request yet, and no payment for it is completed or pending. */
export const isUnprocessed: Test = async ({ uid, path, before = {}, find }) => {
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
