// A request for a verified account that the person has sent before. Nobody asks for it, and pays, twice.

import { AuthService } from '#core/data/AuthService.ts';
import type { FinancialMovement } from '#core/models/FinancialMovement.ts';
import { FinancialMovementRepo } from '#core/repositories/FinancialMovementRepo.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';

/** The fee of one that is not paid for yet. One whose payment is under review comes first. */
export async function findOwed(): Promise<FinancialMovement | undefined> {
  const uid = AuthService.instance.signedInUid();
  const fees = await FinancialMovementRepo.instance.getOwedFor(uid, 'AccountVerification');
  // To be verified as a provider is another request.
  const owed = fees.filter(({ userType }) => userType !== 'provider');
  return owed.find(({ isPending }) => isPending) ?? owed[0];
}

/** Whether somebody has yet to look at the request, or at the payment for it. */
export const isInProgress = (owed: FinancialMovement | undefined): boolean =>
  SettingsProvider.instance.appUser?.userAccountVerificationInProgress || owed?.isPending || false;
