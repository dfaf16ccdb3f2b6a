import { observer } from 'mobx-react-lite';
import { pageAddress } from '#platform/windows.ts';
import { tr } from '../../localization/tr.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { PaymentFrame } from './PaymentFrame.tsx';

/** Resolves when the person has left the page of their bank. How the payment ends is told by its record. */
export async function showBankPage(redirectLink: string): Promise<void> {
  const address = pageAddress(redirectLink);
  if (!address) throw new TypeError('The page of the bank has no address that can be shown.');
  await navigateTo(<ThreeDSecureWindow address={address} />).result;
}

const ThreeDSecureWindow = observer(function ThreeDSecureWindow({ address }: { address: string }) {
  const screen = useEntry();
  return (
    <PaymentFrame title={tr('online_payment')} address={address} told={({ checkout }) => checkout && screen.close()} />
  );
});
