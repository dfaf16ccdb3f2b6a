// The wallet's sheet. A real one needs a merchant who is registered with the wallet, so the provider shows its own, as a
// page for a frame.

import { serviceAddress } from './address.ts';
import { isIos } from './device.ts';

const merchant: string = import.meta.env.VITE_APPLE_PAY_MERCHANT || 'merchant.example.vorlen';

export const hasWallet = isIos;

interface WalletRequest {
  payee: string;
  amount: number;
  language: 'ar' | 'en';
}

/** The page answers with a token, which is empty when the person closes it. */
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
