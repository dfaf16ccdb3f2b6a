import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { lazyScreen } from '#core/navigation/lazyScreen.tsx';
import { navigateTo } from '#core/navigation/navigation.ts';
import { SettingsProvider } from '#core/services/SettingsProvider.ts';
import { SettingsCard } from '#core/widgets/frames/SettingsCard.tsx';
import { SettingsItem } from '#core/widgets/frames/SettingsItem.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';

const AccountVerificationScreen = lazyScreen(() =>
  import('./AccountVerificationScreen.tsx').then((file) => file.AccountVerificationScreen),
);

/** Whether the platform has verified the account. Nobody asks for it, and pays, twice. */
export const VerificationRow = observer(function VerificationRow() {
  const { isVerified, userAccountVerificationInProgress: isInProgress } = SettingsProvider.instance.appUser ?? {};
  let row = (
    <SettingsItem
      title={tr('unverified_account')}
      trailing={<Icon name="chevron-right" size={14} color="hint" directional />}
      onTap={() => navigateTo(<AccountVerificationScreen />)}
    />
  );
  if (isVerified)
    row = (
      <SettingsItem title={tr('verified_account')} trailing={<Icon name="circle-check" size={20} color="action" />} />
    );
  else if (isInProgress)
    row = <SettingsItem title={tr('request_in_progress')} trailing={<Icon name="clock" size={20} color="hint" />} />;
  return <SettingsCard>{row}</SettingsCard>;
});
