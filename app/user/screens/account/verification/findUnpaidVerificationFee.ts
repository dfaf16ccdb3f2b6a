// Finds the fee of an earlier verification request, so that users do not request and pay for the verification twice.

import { AuthService } from '#core/data/AuthService.ts';
import type { FinancialMovement } from '#core/models/FinancialMovement.ts';
import { FinancialMovementRepo } from '#core/repositories/FinancialMovementRepo.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';

/**
 * Returns the unpaid fee of a verification request. If there are several, prefers one whose payment is under review.
 */
export async function findUnpaidVerificationFee(): Promise<FinancialMovement | undefined> {
  const uid = AuthService.instance.signedInUid();
  const fees = await FinancialMovementRepo.instance.getOwedFor(uid, 'AccountVerification');
  // Ignore fees from the providers' app, where users request a separate verification as a service provider.
  const unpaidFees = fees.filter(({ userType }) => userType !== 'provider');
  return unpaidFees.find(({ isPending }) => isPending) ?? unpaidFees[0];
}

/** Whether the verification request or its payment is under review. */
export const isInProgress = (fee: FinancialMovement | undefined): boolean =>
  SettingsProvider.instance.appUser?.userAccountVerificationInProgress || fee?.isPending || false;
