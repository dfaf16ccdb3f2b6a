import type { ReactNode } from 'react';
import styles from './SheetButtons.module.css';

/**
 * The buttons at the bottom of a sheet. They stay visible while the content above them scrolls. The parent element must
 * have a bottom padding of 2.4rem, because the buttons have a negative margin of that size.
 */
export const SheetButtons = ({ children }: { children: ReactNode }) => (
  <div className={styles.buttons} data-sticky>
    {children}
  </div>
);
