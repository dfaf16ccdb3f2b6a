import { beforeAll, expect, test } from 'vitest';
import { newPerson, signInAs } from '#testing/services.ts';
import type { PaymentCase } from '#wire/fees.ts';
import { AppUser } from '../../models/AppUser.ts';
import { navigateRemoveUntil, stack } from '../../navigation/navigation.ts';
import { isOnTop } from '../../navigation/openFromOutside.ts';
import { registerRoutes } from '../../navigation/routes.ts';
import { SettingsProvider } from '../../services/SettingsProvider.ts';
import { payFee } from './paymentScreens.tsx';

registerRoutes({ '/FinancialMovementScreen': () => 'fees' });

beforeAll(async () => {
  const uid = newPerson('payer');
  await signInAs(uid, { uid });
  SettingsProvider.instance.setAppUser(new AppUser({ uid }));
});

test('whoever loads the page anew while they pay comes to where the fee waits, or where it is bought', () => {
  navigateRemoveUntil('home');
  const below = stack.address;
  const address = (paymentCase: PaymentCase) => {
    navigateRemoveUntil('home');
    void payFee({ amount: 150, itemReference: 'campaigns/a', paymentCase });
    return stack.address;
  };
  expect(address('SpecialCampaign')).toBe(below);
  expect(address('CampaignCommission')).toBe('/FinancialMovementScreen');
  // A notice still leads there.
  expect(isOnTop('/FinancialMovementScreen')).toBe(false);
});
