// Payments with the phone's wallet. The phone's own payment sheet works only for merchants that are registered with the
// wallet. So that no registration is needed, the app shows the payment provider's sheet in an iframe.

import { serviceAddress } from './address.ts';
import { isIos } from './device.ts';

const merchant: string = import.meta.env.VITE_APPLE_PAY_MERCHANT || 'merchant.example.vorlen';

export const hasWallet = isIos;

interface WalletRequest {
  payee: string;
  amount: number;
  language: 'ar' | 'en';
}

/**
 * Returns the address of the payment sheet, to be shown in an iframe. The sheet sends a payment token to the app, or an
 * empty text if the user closes it.
 */
export function walletAddress({ payee, amount, language }: WalletRequest): string {
  const request = {
    merchant,
    gateway: 'checkout',
    currency: 'SAR',
    country: 'SA',
    networks: 'visa,masterCard,mada',
    payee,
    amount: `${amount}`,
    language,
  };
  return serviceAddress(`/services/payments/wallet?${new URLSearchParams(request)}`);
}
