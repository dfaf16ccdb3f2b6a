import type { ReactNode } from 'react';
import styles from './MediaButtons.module.css';

/** The white buttons over the media: those that lead away, and at the other end those for the campaign. */
export function MediaButtons({ leave, children }: { leave: ReactNode; children?: ReactNode }) {
  return (
    <div className={styles.buttons}>
      <div>{leave}</div>
      <div>{children}</div>
    </div>
  );
}
