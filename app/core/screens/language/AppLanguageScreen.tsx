import { observer } from 'mobx-react-lite';
import { type Locale, language } from '#core/localization/language.ts';
import { tr } from '#core/localization/tr.ts';
import wordmark from '#core/theme/art/logo/wordmark.svg';
import { BaseScaffold } from '#core/widgets/frames/BaseScaffold.tsx';
import { RoundedContainer } from '#core/widgets/frames/RoundedContainer.tsx';
import { Icon } from '#core/widgets/icons/Icon.tsx';
import styles from './AppLanguageScreen.module.css';

/** Each by its own name, so that everybody finds theirs. */
const names: Record<Locale, string> = { ar_SA: 'العربية', en_US: 'English' };

export const AppLanguageScreen = observer(function AppLanguageScreen() {
  return (
    <BaseScaffold title={tr('app_language')} height={140}>
      <div className={styles.page}>
        <RoundedContainer className={styles.choice} role="radiogroup" aria-label={tr('app_language')}>
          {Object.entries(names).map(([locale, name]) => (
            <label key={locale} lang={locale.slice(0, 2)}>
              <input
                type="radio"
                name="language"
                checked={language.locale === locale}
                onChange={() => language.change(locale as Locale)}
              />
              {name}
              <Icon name="circle-check" size={20} />
            </label>
          ))}
        </RoundedContainer>
        <img src={wordmark} alt={tr('vorlen')} />
      </div>
    </BaseScaffold>
  );
});
