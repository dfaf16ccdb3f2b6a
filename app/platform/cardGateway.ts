// The card gateway: it checks a card and gives a token for it, which stands for the card from then on. Number and code
// go there in the body of a request, and nowhere else.

import { isCardNumber } from '#wire/payments.ts';
import { ask } from './http.ts';
import { identity } from './identity.ts';

/** Tells whose shop it is. Everybody may know it. */
const publicKey: string = import.meta.env.VITE_CARD_GATEWAY_KEY || 'pk_5d1f0c7e-3a94-4b62-8e1d-7c20b9f4a6d3';

interface CardDetails {
  /** Digits only. */
  number: string;
  holder: string;
  month: number;
  /** With its four digits. */
  year: number;
  cvv: string;
}

class CardGateway {
  constructor(private readonly key = publicKey) {}

  isCardNumberValid(number: string): boolean {
    return isCardNumber(number);
  }

  /** The token is good once. Fails for a card that cannot be used. */
  async generateToken(card: CardDetails): Promise<string> {
    const body = { ...card, key: this.key };
    const answer = await identity.withToken((token) => ask('/services/payments/tokens', { body, token }));
    return `${Object(answer).token ?? ''}`;
  }
}

export const cardGateway = new CardGateway();
