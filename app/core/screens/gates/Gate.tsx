import type { ReactNode } from 'react';
import background from '../../theme/art/backgrounds/intro.svg';
import styles from './Gate.module.css';

/** The town by night over the whole screen, with what stands in its middle. */
export function Gate({ children }: { children?: ReactNode }) {
  return (
    <div className={styles.gate}>
      <img className={styles.background} src={background} alt="" />
      {children}
    </div>
  );
}
