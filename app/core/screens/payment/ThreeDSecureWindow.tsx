import { observer } from 'mobx-react-lite';
import { pageAddress } from '#platform/windows.ts';
import { tr } from '../../localization/tr.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { type BegunPayment, PaymentRepo } from '../../repositories/PaymentRepo.ts';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { PaymentFrame } from './PaymentFrame.tsx';

/**
 * Answers whether the bank has heard the person, or nothing when they went back before. How the payment ends is told by its
 * record.
 */
export async function showBankPage(payment: BegunPayment & { redirectLink: string | undefined }) {
  const address = pageAddress(payment.redirectLink ?? '');
  if (!address) throw new TypeError('The page of the bank has no address that can be shown.');
  const page = navigateTo<true>(<ThreeDSecureWindow address={address} />);
  // The last answer of the page can be lost, and then it stays as it is.
  const stopListening = PaymentRepo.instance.paymentStream(payment).listen((state) => {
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
      <PaymentFrame title={title} address={address} told={({ checkout }) => checkout && screen.close(true)} />
    </BaseScaffold>
  );
});
