import { observer } from 'mobx-react-lite';
import { pageAddress } from '#platform/windows.ts';
import { tr } from '../../localization/tr.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { PaymentRepo, type StartedPayment } from '../../repositories/PaymentRepo.ts';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { PaymentFrame } from './PaymentFrame.tsx';

/**
 * Opens the page on which the bank asks the user to confirm a payment. Resolves to true when the user has answered (the
 * outcome is in the payment's record), or to undefined if they go back.
 */
export async function showBankPage(payment: StartedPayment & { redirectLink: string | undefined }) {
  const address = pageAddress(payment.redirectLink ?? '');
  if (!address) throw new TypeError('The address of the bank page is not valid.');
  const page = navigateTo<true>(<ThreeDSecureWindow address={address} />);
  // The bank's page cannot report its result if the connection is lost. So also close it when the record of the payment
  // contains the result. A pending payment with a response code is one that the bank wants to review first.
  const stopListening = PaymentRepo.instance.paymentStream(payment).subscribe((state) => {
    if (state?.status !== 'Pending' || state.responseCode) page.close(true);
  });
  const hasEnded = await page.result;
  stopListening();
  return hasEnded;
}

const ThreeDSecureWindow = observer(function ThreeDSecureWindow({ address }: { address: string }) {
  const screen = useEntry<true>();
  const title = tr('online_payment');
  return (
    <BaseScaffold title={title}>
      <PaymentFrame title={title} url={address} onMessage={({ checkout }) => checkout && screen.close(true)} />
    </BaseScaffold>
  );
});
