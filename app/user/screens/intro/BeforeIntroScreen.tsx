import clsx from 'clsx';
import { observer } from 'mobx-react-lite';
import { useEffect, useRef, useState } from 'react';
import { tr } from '#core/localization/tr.ts';
import { Heading } from '#core/navigation/Heading.tsx';
import { preloadScreen } from '#core/navigation/lazyScreen.tsx';
import { navigateNamedRemoveUntil } from '#core/navigation/navigation.ts';
import { LanguageSwitch } from '#core/screens/language/LanguageSwitch.tsx';
import picture from '#core/theme/art/backgrounds/first-open.webp';
import { useStatusBarColor } from '#core/theme/useStatusBarColor.ts';
import { FilledButton } from '#core/widgets/buttons/FilledButton.tsx';
import { preferences } from '#platform/preferences.ts';
import styles from './BeforeIntroScreen.module.css';

const pages = [
  ['before_intro_title_1', 'before_intro_desc_1'],
  ['before_intro_title_2', 'before_intro_desc_2'],
  ['before_intro_title_3', 'before_intro_desc_3'],
] as const;

/** Presents the app to new users. Shown once per device. */
export const BeforeIntroScreen = observer(function BeforeIntroScreen() {
  const [page, setPage] = useState(0);
  const row = useRef<HTMLDivElement>(null);
  const isLast = page === pages.length - 1;
  useStatusBarColor('#cbb9d6');

  useEffect(() => {
    preferences.set('is_first_time_to_open_app', false);
  }, []);

  /** Called after the background picture has loaded, so that preloading does not delay the picture. */
  async function preloadNextScreens() {
    await preloadScreen('/AuthScreen');
    await preloadScreen('/HomeScreen');
  }

  function goToNextPage() {
    // Ignore taps during the first 300 ms of the page transition, so that a double tap does not skip a page.
    const [transition] = row.current?.getAnimations() ?? [];
    if (transition && Number(transition.currentTime) < 300) return;
    if (isLast) navigateNamedRemoveUntil('/intro_screen');
    else setPage(page + 1);
  }

  return (
    <div className={styles.screen}>
      <img className={styles.picture} src={picture} alt="" onLoad={preloadNextScreens} onError={preloadNextScreens} />
      <LanguageSwitch className={styles.language} />
      <div ref={row} className={styles.pages} style={{ '--page': page }}>
        {pages.map(([title, description], index) => {
          const Title = index === page ? Heading : 'h1';
          return (
            <div key={title} className={styles.page} inert={index !== page}>
              <Title>{tr(title)}</Title>
              <p>{tr(description)}</p>
            </div>
          );
        })}
      </div>
      <div className={styles.dots}>
        {pages.map(([title], index) => (
          <i key={title} className={clsx(index === page && styles.current)} />
        ))}
      </div>
      <FilledButton className={styles.button} textSize={25} onClick={goToNextPage}>
        {tr(isLast ? 'start' : 'next')}
      </FilledButton>
    </div>
  );
});
