import { observer } from 'mobx-react-lite';
import { language, languageNames } from '#core/localization/language.ts';
import { tr } from '#core/localization/tr.ts';
import { navigateTo } from '#core/navigation/navigation.ts';
import { PrivacyPolicyScreen, TermsConditionsScreen } from '#core/screens/information/fixedPages.tsx';
import { AppLanguageScreen } from '#core/screens/language/AppLanguageScreen.tsx';
import { NormalScaffold } from '#core/widgets/frames/NormalScaffold.tsx';
import { SettingsCard } from '#core/widgets/frames/SettingsCard.tsx';
import { SettingsItem } from '#core/widgets/frames/SettingsItem.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import { appVersion } from '#platform/app.ts';
import { openRatingDialog } from '../home/opening/askForRating.tsx';

const arrow = <Icon name="chevron-right" size={12} color="hint" directional />;

export const SettingsScreen = observer(function SettingsScreen() {
  return (
    <NormalScaffold title={tr('settings')}>
      <SettingsCard>
        <SettingsItem
          title={tr('app_language')}
          trailing={languageNames[language.locale]}
          onTap={() => navigateTo(<AppLanguageScreen />)}
        />
      </SettingsCard>
      <SettingsCard>
        <SettingsItem title={tr('Rate this app')} trailing={arrow} onTap={openRatingDialog} />
        <SettingsItem title={tr('privacy_policy')} trailing={arrow} onTap={() => navigateTo(<PrivacyPolicyScreen />)} />
        <SettingsItem
          title={tr('terms_conditions')}
          trailing={arrow}
          onTap={() => navigateTo(<TermsConditionsScreen />)}
        />
        <SettingsItem title={tr('app_version')} trailing={<bdi dir="ltr">{appVersion}</bdi>} />
      </SettingsCard>
    </NormalScaffold>
  );
});
