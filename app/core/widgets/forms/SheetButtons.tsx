import type { ReactNode } from 'react';
import styles from './SheetButtons.module.css';

/** At the foot of a sheet with as much room below. They stay in sight, however much is asked above them. */
export const SheetButtons = ({ children }: { children: ReactNode }) => (
  <div className={styles.buttons} data-stays>
    {children}
  </div>
);
