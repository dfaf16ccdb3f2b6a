// Simulates the payer's bank: the payer confirms a payment on a separate page, and the bank accepts or declines it.

import { setTimeout as pause } from 'node:timers/promises';
import type { Path } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import { bankCodes, hasExpired } from '#wire/payments.ts';
import { Timestamp } from '#wire/values.ts';
import type { Services, Transaction, Trigger } from '../Services.ts';
import { testCards } from './cards.ts';
import { acceptPayment, declinePayment, keepPaymentOpen } from './records.ts';

/** A payment for the simulated bank, which recognizes test cards by their last four digits. */
export type BankRequest = {
  payment: Path;
  last4: string;
  /** The last month in which the card is valid. Null for a mobile wallet. */
  expiry: { month: number; year: number } | null;
  amount: number;
  /** Whether the payer has confirmed the payment. */
  isConfirmed: boolean;
};

const requestPath = (id: string) => `bank_questions/${id}`;

/**
 * Stores a request to the bank and returns its id. Only the payer's app gets this id, so no other user can open the
 * bank's page.
 */
export async function askBank({ write }: Transaction, request: BankRequest): Promise<string> {
  const id = newId(32);
  await write({ kind: 'replace', path: requestPath(id), data: request });
  return id;
}

/** Finds a request to the bank. Returns undefined if the payment was already confirmed or cancelled. */
export async function findUnconfirmedRequest({ documents }: Services, id: string): Promise<BankRequest | undefined> {
  const request = (await documents.read(requestPath(id))) as BankRequest | undefined;
  return request?.isConfirmed ? undefined : request;
}

/**
 * Confirms a payment, or cancels it and deletes the request to the bank. Returns false if the payer has already
 * confirmed or cancelled the payment.
 */
export function confirmOrCancelPayment({ documents }: Services, id: string, isConfirmed: boolean): Promise<boolean> {
  const path = requestPath(id);
  return documents.transaction(async (documents) => {
    const request = (await documents.read(path)) as BankRequest | undefined;
    if (!request || request.isConfirmed) return false;
    if (isConfirmed) await documents.write({ kind: 'update', path, data: { isConfirmed } });
    else {
      await documents.write({ kind: 'delete', path });
      await declinePayment(documents, request.payment, bankCodes.cancelledByCustomer);
    }
    return true;
  });
}

/** Cancels payments that were not confirmed within an hour, so that users can pay again. */
export async function cancelUnconfirmedPayments(services: Services, isShuttingDown = () => false): Promise<void> {
  const { documents } = services;
  const unconfirmed = await documents.query({
    collection: 'bank_questions',
    where: [{ key: 'isConfirmed', is: 'equal', value: false }],
  });
  for (const { id, data } of unconfirmed) {
    if (isShuttingDown()) return;
    const startedAt = (await documents.read(`${data.payment}`))?.date_time;
    if (!(startedAt instanceof Timestamp) || startedAt.toMillis() < Date.now() - 3_600_000)
      await confirmOrCancelPayment(services, id, false);
  }
}

export const bankDecisions: Trigger = {
  name: 'bank-decisions',
  path: 'bank_questions/{request}',
  async run({ documents }, { path, before, after }) {
    if (!after?.isConfirmed || before?.isConfirmed) return;
    await pause(1000);
    await documents.transaction(async (documents) => {
      await decide(documents, after as BankRequest);
      await documents.write({ kind: 'delete', path });
    });
  },
};

async function decide(documents: Transaction, { payment, last4, expiry }: BankRequest): Promise<void> {
  const isCard = (number: string) => last4 === number.slice(-4);
  if (expiry && hasExpired(expiry.month, expiry.year)) await declinePayment(documents, payment, bankCodes.cardExpired);
  else if (isCard(testCards.withoutFunds)) await declinePayment(documents, payment, bankCodes.insufficientFunds);
  else if (isCard(testCards.leftOpen)) await keepPaymentOpen(documents, payment);
  else await acceptPayment(documents, payment);
}
