import type { ReactNode } from 'react';
import styles from './SheetButtons.module.css';

/**
 * The buttons at the bottom of a sheet. They stay visible while the content above them scrolls. The sheet's content
 * needs a bottom padding of 2.4rem, which the buttons cover.
 */
export const SheetButtons = ({ children }: { children: ReactNode }) => (
  <div className={styles.buttons} data-sticky>
    {children}
  </div>
);
