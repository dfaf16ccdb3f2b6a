// The card gateway checks a card and returns a token that represents the card from then on. The card number and the CVV
// are sent only to the gateway, and only in a request body.

import { fetchJson } from './http.ts';
import { identity } from './identity.ts';

/** Identifies the merchant. Not a secret. */
const publicKey: string = import.meta.env.VITE_CARD_GATEWAY_KEY || 'pk_5d1f0c7e-3a94-4b62-8e1d-7c20b9f4a6d3';

interface CardDetails {
  /** Digits only. */
  number: string;
  holder: string;
  month: number;
  /** Four digits. */
  year: number;
  cvv: string;
}

/** Returns a single-use token for the card. Fails if the card is not valid. */
export async function generateToken(card: CardDetails): Promise<string> {
  const body = { ...card, key: publicKey };
  const response = await identity.withToken((token) => fetchJson('/services/payments/tokens', { body, token }));
  return `${Object(response).token ?? ''}`;
}
