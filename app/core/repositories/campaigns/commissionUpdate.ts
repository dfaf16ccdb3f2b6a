import { AuthService } from '../../data/AuthService.ts';
import { FirestorePath } from '../../data/FirestorePath.ts';
import { Campaign } from '../../models/Campaign.ts';
import { FinancialMovementRepo } from '../FinancialMovementRepo.ts';
import { documentOf } from './answers.ts';
import { findCommission } from './commission.ts';

/**
 * Recalculates the unpaid commission of an advertisement whose price has changed. The returned function stores the new
 * commission. Call it after the new price is stored. Returns undefined if there is nothing to update.
 */
export async function prepareCommissionUpdate(campaign: Campaign): Promise<(() => Promise<void>) | undefined> {
  const uid = AuthService.instance.currentUserUid();
  const document = documentOf(campaign);
  const price = Number(document.price ?? Number.NaN);
  if (!uid || Number.isNaN(price)) return undefined;
  const unpaid = await FinancialMovementRepo.instance.getUnpaidMovements(
    uid,
    FirestorePath.campaignDocument(`${campaign.id}`),
  );
  const unpaidCommission = unpaid.find(({ paymentCase }) => paymentCase === 'CampaignCommission');
  if (!unpaidCommission || unpaidCommission.itemPrice === price) return undefined;

  const commission = await findCommission(Campaign.fromMap(document));
  Object.assign(unpaidCommission, { itemPrice: price, commission, netFees: price - commission });
  return () =>
    FinancialMovementRepo.instance.updateFinancialMovement({ financialMovement: unpaidCommission, userId: uid });
}
