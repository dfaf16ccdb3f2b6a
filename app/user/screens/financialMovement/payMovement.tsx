import type { FinancialMovement } from '#core/models/FinancialMovement.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { showPendingPaymentDialog } from '#core/screens/payment/paymentDialogs.tsx';
import { EntryPaymentScreen } from '#core/screens/payment/paymentScreens.tsx';

/** For advertisements the commission, for all else the price. Absent when nobody has stored it. */
export function amountOf({ paymentCase, commission, itemPrice }: FinancialMovement): number | undefined {
  const isOfCampaign =
    paymentCase === 'CampaignCommission' ||
    paymentCase === 'DeletedCampaignCommission' ||
    paymentCase === 'SpecialCampaign';
  return isOfCampaign ? commission : itemPrice;
}

/** What there is to open the payment screen with. A fee without all of it cannot be paid. */
function payableOf(movement: FinancialMovement) {
  const { itemReference, paymentCase, itemNumber } = movement;
  const amount = amountOf(movement);
  return amount !== undefined && itemReference && paymentCase
    ? { amount, itemReference, paymentCase, itemNumber }
    : undefined;
}

export const canBePaid = (movement: FinancialMovement) => payableOf(movement) !== undefined;

/** Asks first when an earlier payment is under review. */
export async function payMovement(movement: FinancialMovement, paid: () => void): Promise<void> {
  const payable = payableOf(movement);
  if (!payable) return;
  if (movement.isPending && !(await showPendingPaymentDialog())) return;
  const screen = <EntryPaymentScreen {...payable} isAgreed={movement.isPending} />;
  const answer = await navigateTo<boolean>(screen, { mustLogged: true }).result;
  if (answer !== false) paid();
}
