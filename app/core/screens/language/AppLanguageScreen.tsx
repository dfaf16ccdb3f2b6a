import { observer } from 'mobx-react-lite';
import { useState } from 'react';
import { type Locale, language, languageNames, locales } from '../../localization/language.ts';
import { tr } from '../../localization/tr.ts';
import { UsersRepo } from '../../repositories/UsersRepo.ts';
import wordmark from '../../theme/art/logo/wordmark.svg';
import { BaseScaffold } from '../../widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '../../widgets/frames/RoundedContainer.tsx';
import { Icon } from '../../widgets/icons/Icon.tsx';
import styles from './AppLanguageScreen.module.css';

export const AppLanguageScreen = observer(function AppLanguageScreen() {
  const [hasFailed, setHasFailed] = useState(false);

  async function choose(locale: Locale) {
    try {
      await language.change(locale);
      setHasFailed(false);
    } catch {
      return setHasFailed(true);
    }
    await UsersRepo.instance.updateUserAppLanguage(language.code);
  }

  return (
    <BaseScaffold title={tr('app_language')} height={140}>
      <div className={styles.page}>
        <RoundedContainer className={styles.choice} role="radiogroup" aria-label={tr('app_language')}>
          {locales.map((locale) => (
            <label key={locale}>
              <input
                type="radio"
                name="language"
                checked={language.locale === locale}
                onChange={() => choose(locale)}
              />
              <span>{languageNames[locale]}</span>
              <Icon name="circle-check" size={20} />
            </label>
          ))}
        </RoundedContainer>
        {hasFailed && <p role="alert">{tr('please_check_your_internet_connection')}</p>}
        <img src={wordmark} alt={tr('vorlen')} />
      </div>
    </BaseScaffold>
  );
});
