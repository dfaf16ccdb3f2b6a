// Rules that let users change a document for a limited time after creating it. Retries also need this: if the response
// is lost, the app sends the new document again, and the second write is an update.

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

/** Allows only the author to change a document, and only within `correctionPeriodMs` after its creation. */
export const isCorrectionBy = (authorKey: string): Test => all(callerIs(authorKey), keeps('date_time'), isRecent);

/** Whether an order or request is not accepted, approved or paid yet, and has no pending payment. */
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
