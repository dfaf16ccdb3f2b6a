import { observer } from 'mobx-react-lite';
import { pageAddress } from '#platform/windows.ts';
import { tr } from '../../localization/tr.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { navigateTo } from '../../navigation/navigation.ts';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { PaymentFrame } from './PaymentFrame.tsx';

/**
 * Answers whether the page of the bank has told its end, or nothing when the person went back before. How the payment ends
 * is told by its record.
 */
export async function showBankPage(redirectLink: string): Promise<true | undefined> {
  const address = pageAddress(redirectLink);
  if (!address) throw new TypeError('The page of the bank has no address that can be shown.');
  return navigateTo<true>(<ThreeDSecureWindow address={address} />).result;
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
