import type { ReactNode } from 'react';
import styles from './MediaButtons.module.css';

/** The white buttons on the pictures: navigation on one side, actions for the advertisement on the other. */
export function MediaButtons({ backButtons, children }: { backButtons: ReactNode; children?: ReactNode }) {
  return (
    <div className={styles.buttons}>
      <div>{backButtons}</div>
      <div>{children}</div>
    </div>
  );
}
