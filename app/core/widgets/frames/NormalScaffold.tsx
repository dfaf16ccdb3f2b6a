import clsx from 'clsx';
import type { ReactNode } from 'react';
import frame from './BackgroundScreen.module.css';
import { Cards } from './Cards.tsx';
import { NormalAppBar } from './NormalAppBar.tsx';
import styles from './NormalScaffold.module.css';

/**
 * A screen with a title bar and a page of cards. Unlike in `BaseScaffold`, the background picture of the title bar does
 * not continue behind the page.
 */
export function NormalScaffold({ title, children }: { title: string; children: ReactNode }) {
  return (
    <div className={frame.screen}>
      <NormalAppBar title={title} />
      <div className={clsx(frame.page, styles.page)}>
        <Cards>{children}</Cards>
      </div>
    </div>
  );
}
