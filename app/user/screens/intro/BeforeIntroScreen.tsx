import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { useEffect, useState } from 'react';
import { tr } from '#core/localization/tr.ts';
import { prepareScreen } from '#core/navigation/lazyScreen.tsx';
import { navigateNamedRemoveUntil } from '#core/navigation/navigation.ts';
import { LanguageSwitch } from '#core/screens/language/LanguageSwitch.tsx';
import picture from '#core/theme/art/backgrounds/first-open.jpg';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { SlidingPages } from '#core/widgets/toggles/SlidingPages.tsx';
import { preferences } from '#platform/preferences.ts';
import styles from './BeforeIntroScreen.module.css';

const pages = [
  ['before_intro_title_1', 'before_intro_desc_1'],
  ['before_intro_title_2', 'before_intro_desc_2'],
  ['before_intro_title_3', 'before_intro_desc_3'],
] as const;

/** What the app is good for. It is shown once on each device. */
export const BeforeIntroScreen = observer(function BeforeIntroScreen() {
  const [page, setPage] = useState(0);
  const isLast = page === pages.length - 1;

  useEffect(() => {
    preferences.set('is_first_time_to_open_app', false);
    void prepareScreen('/AuthScreen');
  }, []);

  return (
    <div className={styles.screen}>
      <img className={styles.picture} src={picture} alt="" />
      <LanguageSwitch className={styles.language} />
      <div className={styles.pages}>
        <SlidingPages page={page}>
          {pages.map(([title, description]) => (
            <div key={title} className={styles.page}>
              <h1>{tr(title)}</h1>
              <p>{tr(description)}</p>
            </div>
          ))}
        </SlidingPages>
      </div>
      <div className={styles.dots}>
        {pages.map(([title], place) => (
          <i key={title} className={clsx(place === page && styles.current)} />
        ))}
      </div>
      <FilledButton
        className={styles.button}
        textSize={25}
        onClick={() => (isLast ? navigateNamedRemoveUntil('/intro_screen') : setPage(page + 1))}
      >
        {tr(isLast ? 'start' : 'next')}
      </FilledButton>
    </div>
  );
});
