// Simulates the payer's bank. It asks the payer to confirm a payment on a separate page, and decides a moment later.

import { setTimeout as pause } from 'node:timers/promises';
import type { Path } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import { bankCodes, hasExpired } from '#wire/payments.ts';
import { Timestamp } from '#wire/values.ts';
import type { Services, Transaction, Trigger } from '../Services.ts';
import { testCards } from './cards.ts';
import { acceptPayment, declinePayment, keepPaymentOpen } from './records.ts';

/**
 * A payment that the payer's bank has to decide about. The bank decides by the last digits of the card, since the rest
 * of the number is not stored.
 */
export type Question = {
  payment: Path;
  last4: string;
  /** The last month in which the card is valid. Null for a mobile wallet. */
  expiry: { month: number; year: number } | null;
  amount: number;
  /** Whether the payer has confirmed the payment. */
  isConfirmed: boolean;
};

const questionPath = (id: string) => `bank_questions/${id}`;

/**
 * Stores a question to the bank and returns its id. Only the payer's app gets this id, so no other user can open the
 * bank's page.
 */
export async function askBank({ write }: Transaction, question: Question): Promise<string> {
  const id = newId(32);
  await write({ kind: 'replace', path: questionPath(id), data: question });
  return id;
}

/** Finds a question to the bank. Returns undefined once the payer has confirmed or cancelled the payment. */
export async function findQuestion({ documents }: Services, id: string): Promise<Question | undefined> {
  const question = (await documents.read(questionPath(id))) as Question | undefined;
  return question?.isConfirmed ? undefined : question;
}

/**
 * Confirms a payment, or cancels it and deletes the question. Returns false if the payment was already confirmed or
 * cancelled before.
 */
export function answerQuestion({ documents }: Services, id: string, isConfirmed: boolean): Promise<boolean> {
  const path = questionPath(id);
  return documents.transaction(async (documents) => {
    const question = (await documents.read(path)) as Question | undefined;
    if (!question || question.isConfirmed) return false;
    if (isConfirmed) await documents.write({ kind: 'update', path, data: { isConfirmed } });
    else {
      await documents.write({ kind: 'delete', path });
      await declinePayment(documents, question.payment, bankCodes.cancelledByCustomer);
    }
    return true;
  });
}

/** Cancels payments that were not confirmed within an hour, so that users can pay again. */
export async function cancelOldQuestions(services: Services, isShuttingDown = () => false): Promise<void> {
  const { documents } = services;
  const unanswered = await documents.query({
    collection: 'bank_questions',
    where: [{ key: 'isConfirmed', is: 'equal', value: false }],
  });
  for (const { id, data } of unanswered) {
    if (isShuttingDown()) return;
    const startedAt = (await documents.read(`${data.payment}`))?.date_time;
    if (!(startedAt instanceof Timestamp) || startedAt.toMillis() < Date.now() - 3_600_000)
      await answerQuestion(services, id, false);
  }
}

export const bankDecisions: Trigger = {
  name: 'bank-decisions',
  path: 'bank_questions/{question}',
  async run({ documents }, { path, before, after }) {
    if (!after?.isConfirmed || before?.isConfirmed) return;
    await pause(1000);
    await documents.transaction(async (documents) => {
      await decide(documents, after as Question);
      await documents.write({ kind: 'delete', path });
    });
  },
};

async function decide(documents: Transaction, { payment, last4, expiry }: Question): Promise<void> {
  const isCard = (number: string) => last4 === number.slice(-4);
  if (expiry && hasExpired(expiry.month, expiry.year)) await declinePayment(documents, payment, bankCodes.cardExpired);
  else if (isCard(testCards.withoutFunds)) await declinePayment(documents, payment, bankCodes.insufficientFunds);
  else if (isCard(testCards.leftOpen)) await keepPaymentOpen(documents, payment);
  else await acceptPayment(documents, payment);
}
