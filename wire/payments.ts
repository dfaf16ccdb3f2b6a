// Messages, bank codes and card checks that the app shares with the payment service.

/** Messages that a payment page in an iframe sends to the app. */
export type PaymentMessage =
  /** The user has finished on the bank's page. */
  | { checkout: 'success' | 'error' }
  /** Token of the card chosen in the wallet's payment sheet. Empty if the user has cancelled. */
  | { walletToken: string };

/** Why a payment is pending or was declined. The app has a text for each code. */
export const bankCodes = {
  cancelledByCustomer: '20017',
  inProgress: '20009',
  notAccepted: '20005',
  insufficientFunds: '20051',
  cardExpired: '20054',
  /** These two codes come from the marketplace, not from the bank. Nothing was charged. */
  paidBefore: 'fee_paid_before',
  itemDeleted: 'fee_item_deleted',
} as const;

/** Verifies the check digit, which detects a mistyped number. */
export function isCardNumberValid(number: string): boolean {
  if (!/^\d{16}$/.test(number)) return false;
  const sum = [...number].reduce((sum, digit, index) => {
    const value = Number(digit) * (index % 2 === 0 ? 2 : 1);
    return sum + (value > 9 ? value - 9 : value);
  }, 0);
  return sum % 10 === 0;
}

/** A card is valid until the end of its expiry month. */
export function hasExpired(month: number, year: number, now = new Date()): boolean {
  return year < now.getFullYear() || (year === now.getFullYear() && month < now.getMonth() + 1);
}
