// The card gateway. It exchanges a card for a single-use token and stores only the first and last digits of its number.

import { setTimeout as pause } from 'node:timers/promises';
import { ServiceError } from '#wire/documents.ts';
import { newId } from '#wire/newId.ts';
import { hasExpired, isCardNumberValid } from '#wire/payments.ts';
import { Timestamp } from '#wire/values.ts';
import { callable } from '../functions/Callable.ts';
import { limitBody } from '../http.ts';
import { tokenOf } from '../identity/identity.ts';
import type { Documents, Services, Transaction, Trigger } from '../Services.ts';

export type Card = { bin: string; last4: string; scheme: string; expiry_month: number; expiry_year: number };

export const testCards = {
  visa: '4242424242424242',
  mastercard: '5436030000064444',
  mada: '9682010000080007',
  withoutFunds: '4000000000000051',
  leftOpen: '4000000000010118',
};

/** Keeps only those digits of the card number that may be stored. */
export function cardOf(number: string, expiry_month: number, expiry_year: number): Card {
  return { bin: number.slice(0, 6), last4: number.slice(-4), scheme: schemeOf(number), expiry_month, expiry_year };
}

function schemeOf(number: string): string {
  if (number.startsWith('9682')) return 'Mada';
  return number.startsWith('4') ? 'Visa' : 'Mastercard';
}

/** A token without an owner can be used by anyone who has it. */
export function createCardToken({ documents }: Services, card: Card, owner: string | null): Promise<string> {
  return documents.add('card_tokens', { ...card, owner, given: Timestamp.now() });
}

/** Deletes card tokens that are more than a day old. */
export async function deleteOldTokens({ documents }: Services): Promise<void> {
  const before = Timestamp.fromMillis(Date.now() - 24 * 3_600_000);
  await documents.deleteSilently({ collection: 'card_tokens', where: [{ key: 'given', is: 'less', value: before }] });
}

/**
 * Redeems a card token and returns the card. Returns undefined if the token is unknown, already used, or belongs to
 * another user.
 */
export async function redeemCardToken(
  { read, write }: Transaction,
  token: unknown,
  uid: string,
): Promise<Card | undefined> {
  const path = `card_tokens/${token}`;
  const stored = typeof token === 'string' && /^\w+$/.test(token) ? await read(path) : undefined;
  if (!stored || (stored.owner ?? uid) !== uid) return undefined;
  await write({ kind: 'delete', path });
  const { owner, given, ...card } = stored;
  return card as Card;
}

/**
 * Finds one of the user's payment methods by its id. The id of a mobile wallet is its phone number. Cards that are
 * still being registered have an empty id and are never found.
 */
export async function findCard({ query }: Pick<Documents, 'query'>, uid: string, id: string) {
  if (id === '') return undefined;
  const methods = await query({ collection: `users/${uid}/payment_methods` });
  return methods.find(({ data }) => (data.gateway === 'stc_pay' ? data.mobile : data.id) === id);
}

const isValidExpiry = (month: number, year: number) =>
  Number.isInteger(month) && month >= 1 && month <= 12 && Number.isInteger(year) && !hasExpired(month, year);

export function addCardGateway(services: Services): void {
  services.http.post('/services/payments/tokens', limitBody(1000), async (context) => {
    const { uid } = await services.identity.callerOf(tokenOf(context));
    if (!uid) throw new ServiceError('refused', 'You need to be signed in to save a card.');
    const { key, number, holder, month, year, cvv } = Object(await context.req.json().catch(() => undefined));
    const isComplete =
      /^pk_[\da-f]{8}(-[\da-f]{4}){3}-[\da-f]{12}$/.test(key) &&
      isCardNumberValid(`${number}`) &&
      typeof holder === 'string' &&
      /^\d{3}$/.test(cvv) &&
      isValidExpiry(Number(month), Number(year));
    if (!isComplete) throw new ServiceError('invalid', 'This card cannot be used.');
    return context.json({ token: await createCardToken(services, cardOf(number, Number(month), Number(year)), uid) });
  });
}

/** When the app saves a new card, it stores only a token. This trigger adds the details of the card. */
export const cardRegistration: Trigger = {
  name: 'registering-cards',
  path: 'users/{uid}/payment_methods/{method}',
  async run({ documents }, { path, params: { uid = '' }, before, after }) {
    if (before || !after?.token || after.id) return;
    // Simulate the response time of a real payment gateway.
    await pause(1000);
    await documents.transaction(async (documents) => {
      const method = await documents.read(path);
      const card = method && !method.id && (await redeemCardToken(documents, after.token, uid));
      if (card) await documents.write({ kind: 'update', path, data: { ...card, id: `src_${newId()}` } });
    });
  },
};

/** Changes the expiry date of a saved card that the bank has renewed under the same number. */
export const updateCard = callable({
  name: 'updatePayementMethod',
  region: 'europe-west3',
  requiresSignIn: true,
  parameters: { month: 'text', year: 'text', id: 'text' },
  async run({ documents }, { uid, args }) {
    const [month, year] = [Number(args.month), Number(args.year)];
    const card = isValidExpiry(month, year) && (await findCard(documents, uid, args.id));
    if (!card) return { type: 'refused' };
    await documents.write({ kind: 'update', path: card.path, data: { expiry_month: month, expiry_year: year } });
    return { type: 'card' };
  },
});
