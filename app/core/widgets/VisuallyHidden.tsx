import type { ReactNode } from 'react';
import styles from './VisuallyHidden.module.css';

/** Visually hidden text that tells screen readers what others see from the layout. */
export function VisuallyHidden({ children }: { children: ReactNode }) {
  return <span className={styles.spoken}>{children}</span>;
}
