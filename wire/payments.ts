// What the app and the provider of card payments must treat alike.

/** What the provider's pages tell the frame around them. */
export type PaymentMessage =
  /** The bank's page has ended. */
  | { checkout: 'success' | 'error' }
  /** Somebody chose a card in the wallet's sheet, or closed it. */
  | { walletToken: string };

/** Why a payment waits or was declined. The app has a text for each. */
export const bankCodes = {
  cancelledByCustomer: '20017',
  inProgress: '20009',
  notAccepted: '20005',
  insufficientFunds: '20051',
  cardExpired: '20054',
  /** These two are the marketplace's own: the bank was not asked for the money. */
  paidBefore: 'fee_paid_before',
  itemDeleted: 'fee_item_deleted',
} as const;

/** Each digit counts, so that a mistyped number is noticed. */
export function isCardNumber(number: string): boolean {
  if (!/^\d{16}$/.test(number)) return false;
  const sum = [...number].reduce((sum, digit, place) => {
    const value = Number(digit) * (place % 2 === 0 ? 2 : 1);
    return sum + (value > 9 ? value - 9 : value);
  }, 0);
  return sum % 10 === 0;
}

/** A card can be used until its month has ended. */
export function hasExpired(month: number, year: number, now = new Date()): boolean {
  return year < now.getFullYear() || (year === now.getFullYear() && month < now.getMonth() + 1);
}
