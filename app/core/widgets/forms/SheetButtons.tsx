import type { ReactNode } from 'react';
import styles from './SheetButtons.module.css';

/**
 * The buttons at the bottom of a sheet. They stay visible while the content above them scrolls. Their background
 * extends over the bottom padding of the sheet's content, which must be 2.4rem.
 */
export const SheetButtons = ({ children }: { children: ReactNode }) => (
  <div className={styles.buttons} data-sticky>
    {children}
  </div>
);
