import { beforeAll, expect, test } from 'vitest';
import { signInAs, uniqueId } from '#testing/services.ts';
import type { PaymentCase } from '#wire/fees.ts';
import { AppUser } from '../../models/AppUser.ts';
import { isOnTop } from '../../navigation/deepLinks.ts';
import { navigateRemoveUntil, stack } from '../../navigation/navigation.ts';
import { registerRoutes } from '../../navigation/routes.ts';
import { SettingsProvider } from '../../services/SettingsProvider.ts';
import { payFee } from './paymentScreens.tsx';

registerRoutes({ '/FinancialMovementScreen': () => 'fees' });

beforeAll(async () => {
  const uid = uniqueId('payer');
  await signInAs(uid, { uid });
  SettingsProvider.instance.setAppUser(new AppUser({ uid }));
});

test('a reload during a payment leads to the list of fees, or to the page where the fee is bought', () => {
  navigateRemoveUntil('home');
  const homeAddress = stack.address;
  const addressDuringPayment = (paymentCase: PaymentCase) => {
    navigateRemoveUntil('home');
    void payFee({ amount: 150, itemReference: 'campaigns/a', paymentCase });
    return stack.address;
  };
  expect(addressDuringPayment('SpecialCampaign')).toBe(homeAddress);
  expect(addressDuringPayment('CampaignCommission')).toBe('/FinancialMovementScreen');
  // A notification can still open the list of fees.
  expect(isOnTop('/FinancialMovementScreen')).toBe(false);
});
