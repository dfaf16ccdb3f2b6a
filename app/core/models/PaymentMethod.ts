import { number, text } from './fields.ts';
import { record } from './record.ts';

const logosByScheme = { Visa: 'visa', Mada: 'mada' } as const;

/** A saved card or wallet. The app writes the cardholder's name and the expiry date; the services add the rest. */
export class PaymentMethod extends record({
  documentId: text('document_id').fromDocumentId().readOnly(),
  expiryMonth: number('expiry_month'),
  expiryYear: number('expiry_year'),
  ownerName: text('owner_name'),
  /** "checkout" for a card, "stc_pay" for a wallet. */
  gateway: text('gateway').readOnly(),
  cardId: text('id').readOnly(),
  bin: text('bin').readOnly(),
  last4: text('last4').readOnly(),
  scheme: text('scheme').readOnly(),
  mobile: text('mobile').readOnly(),
}) {
  private get isWallet(): boolean {
    return this.gateway === 'stc_pay';
  }

  /** Whether the user can pay with this method. A new card has no `gateway` and `cardId` until it is registered. */
  get isComplete(): boolean {
    return this.isWallet || (this.gateway === 'checkout' && this.cardId !== undefined);
  }

  /** Identifies the card or wallet in a payment request. */
  get id(): string | undefined {
    return this.isWallet ? this.mobile : this.cardId;
  }

  get displayNumber(): string {
    return this.isWallet ? (this.mobile ?? '') : `${this.last4 ?? ''}***********${this.bin ?? ''}`;
  }

  /** Number formatted as on the card, with the middle digits masked. */
  get numberOnCard(): string {
    const { isWallet, displayNumber, bin = '', last4 = '' } = this;
    return isWallet ? displayNumber : `${bin.slice(0, 4)} ${bin.slice(4)}** **** ${last4}`;
  }

  get logo(): 'visa' | 'mastercard' | 'mada' | 'stc_pay' {
    if (this.isWallet) return 'stc_pay';
    return logosByScheme[this.scheme as keyof typeof logosByScheme] ?? 'mastercard';
  }
}
