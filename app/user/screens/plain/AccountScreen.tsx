import { observer } from 'mobx-react-lite';
import { tr } from '#core/localization/tr.ts';
import { navigateNamed, navigateTo, openDialog } from '#core/navigation/navigation.ts';
import {
  CommonQuestionsScreen,
  PrivacyPolicyScreen,
  ServicesDirectoryScreen,
  TermsConditionsScreen,
} from '#core/screens/information/fixedPages.tsx';
import { WhoWeAreScreen } from '#core/screens/information/WhoWeAreScreen.tsx';
import { AppLanguageScreen } from '#core/screens/language/AppLanguageScreen.tsx';
import { MyEditableCardsScreen } from '#core/screens/payment/paymentScreens.tsx';
import { checkUserLoggedIn } from '#core/services/SettingsProvider.ts';
import { showNafazDialog } from '#core/services/showNafazDialog.tsx';
import { signOut } from '#core/services/signOut.ts';
import { SignoutDialog } from '#core/widgets/dialogs/SignoutDialog.tsx';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { SettingsItem } from '#core/widgets/frames/SettingsItem.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { AppNavigationBar } from '../../bar/AppNavigationBar.tsx';
import { FinancialMovementScreen } from '../financialMovement/financialMovement.tsx';
import styles from './plain.module.css';

export const AccountScreen = observer(function AccountScreen() {
  const rows: [title: string, open: () => unknown][] = [
    [tr('app_language'), () => navigateTo(<AppLanguageScreen />)],
    [tr('account_connect_us'), () => navigateNamed('/ContactUsScreen')],
    [tr('who_are'), () => navigateTo(<WhoWeAreScreen />)],
    [tr('services_directory'), () => navigateTo(<ServicesDirectoryScreen />)],
    [tr('common_questions'), () => navigateTo(<CommonQuestionsScreen />)],
    [tr('privacy_policy'), () => navigateTo(<PrivacyPolicyScreen />)],
    [tr('terms_conditions'), () => navigateTo(<TermsConditionsScreen />)],
  ];
  if (checkUserLoggedIn())
    rows.push(
      [tr('account_my_cards'), () => navigateTo(<MyEditableCardsScreen />)],
      [tr('account_financial_move'), () => navigateTo(<FinancialMovementScreen />)],
      [tr('activate account'), showNafazDialog],
      [tr('sign_out'), () => openDialog(<SignoutDialog signOut={signOut} />)],
    );
  else rows.push([tr('login'), () => navigateNamed('/AuthScreen')]);

  return (
    <BaseScaffold title={tr('app_nav_account')} footer={<AppNavigationBar screen="account" />}>
      <div className={styles.page}>
        <RoundedContainer className={styles.card}>
          {rows.map(([title, open]) => (
            <SettingsItem
              key={title}
              title={title}
              onTap={open}
              trailing={<Icon name="chevron-right" color="hint" directional />}
            />
          ))}
        </RoundedContainer>
      </div>
    </BaseScaffold>
  );
});
