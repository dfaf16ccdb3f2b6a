import type { ReactNode } from 'react';
import styles from './SpokenOnly.module.css';

/** What a screen reader says, and everybody else sees by the look of the page. */
export function SpokenOnly({ children }: { children: ReactNode }) {
  return <span className={styles.spoken}>{children}</span>;
}
