import { beforeAll, expect, test } from 'vitest';
import { newPerson, signInAs } from '#testing/services.ts';
import { AppUser } from '../../models/AppUser.ts';
import type { PaymentCase } from '../../models/PaymentCase.ts';
import { navigateRemoveUntil, stack } from '../../navigation/navigation.ts';
import { isOnTop } from '../../navigation/openFromOutside.ts';
import { SettingsProvider } from '../../services/SettingsProvider.ts';
import { payFee } from './paymentScreens.tsx';

beforeAll(async () => {
  const uid = newPerson('payer');
  await signInAs(uid, { uid });
  SettingsProvider.instance.setAppUser(new AppUser({ uid }));
});

test.each<[PaymentCase, string, string]>([
  ['OrderPrice', 'orders/a', '/FinancialMovementScreen'],
  ['SpecialCampaign', 'campaigns/a', '/campaign_details_screen?id=a'],
])(
  'whoever loads the page anew while they pay for %s comes to where the fee is found',
  (paymentCase, item, address) => {
    navigateRemoveUntil('home');
    void payFee({ amount: 150, itemReference: item, paymentCase });
    expect(stack.address).toBe(address);
    // A notice still leads there.
    expect(isOnTop(address)).toBe(false);
  },
);
