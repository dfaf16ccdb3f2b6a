import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { lazyScreen } from '#core/navigation/lazyScreen.tsx';
import { navigateTo } from '#core/navigation/navigation.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { save } from '#core/services/save.tsx';
import { AsyncData } from '#core/widgets/AsyncData.ts';
import { SettingsCard } from '#core/widgets/frames/SettingsCard.tsx';
import { SettingsItem } from '#core/widgets/frames/SettingsItem.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { useStateObject } from '#core/widgets/useStateObject.ts';
import { payMovement } from '../../financialMovement/payMovement.tsx';
import { findUnpaidVerificationFee, isInProgress } from './findUnpaidVerificationFee.ts';

const AccountVerificationScreen = lazyScreen(() =>
  import('./AccountVerificationScreen.tsx').then((file) => file.AccountVerificationScreen),
);

/**
 * Shows whether the account was verified by documents. If it was not, a tap opens the request form, or the payment if
 * the verification was requested but not paid.
 */
export const VerificationRow = observer(function VerificationRow() {
  const isVerified = SettingsProvider.instance.appUser?.isVerified;
  const fee = useStateObject(() => new AsyncData(findUnpaidVerificationFee));

  // Look for an unpaid fee again, because it may have been created or paid since the screen was opened.
  const payOrRequest = () =>
    save(findUnpaidVerificationFee, {
      onSaved: (unpaidFee) => (unpaidFee ? payMovement(unpaidFee) : navigateTo(<AccountVerificationScreen />)),
    });

  let row = (
    <SettingsItem
      title={tr('activate_by_papers')}
      trailing={<Icon name="chevron-right" size={14} color="hint" directional />}
      onTap={payOrRequest}
    />
  );
  if (isVerified)
    row = (
      <SettingsItem title={tr('verified_account')} trailing={<Icon name="circle-check" size={20} color="action" />} />
    );
  else if (isInProgress(fee.value))
    row = <SettingsItem title={tr('request_in_progress')} trailing={<Icon name="clock" size={20} color="hint" />} />;
  return <SettingsCard>{row}</SettingsCard>;
});
