import type { ReactNode } from 'react';
import background from '../../theme/art/backgrounds/intro.svg';
import styles from './Gate.module.css';

/** Full-screen background picture of the city at night, with content in the middle. */
export function Gate({ children }: { children?: ReactNode }) {
  return (
    <div className={styles.gate}>
      <img className={styles.background} src={background} alt="" />
      {children}
    </div>
  );
}
