import { observer } from 'mobx-react-lite';
import { walletAddress } from '#platform/wallet.ts';
import { language } from '../../localization/language.ts';
import { tr } from '../../localization/tr.ts';
import { useEntry } from '../../navigation/EntryContext.ts';
import { openSheet } from '../../navigation/navigation.ts';
import { PaymentFrame } from './PaymentFrame.tsx';

/**
 * Opens the wallet's sheet. Resolves to a token to charge. The token is empty if the user cancels on the wallet's page,
 * and undefined if the user closes the sheet.
 */
export function requestWalletToken(amount: number): Promise<string | undefined> {
  return openSheet<string>(<WalletSheet amount={amount} />, { height: '48rem' }).result;
}

const WalletSheet = observer(function WalletSheet({ amount }: { amount: number }) {
  const sheet = useEntry<string>();
  const address = walletAddress({ payee: tr('kpf_app'), amount, language: language.code });
  return (
    <PaymentFrame
      title={tr('paying with ApplePay')}
      url={address}
      onMessage={({ walletToken }) => walletToken !== undefined && sheet.close(`${walletToken}`)}
    />
  );
});
