import type { ReactNode } from 'react';
import { Heading } from '../navigation/Heading.tsx';
import styles from './VisuallyHidden.module.css';

/** Visually hidden heading for screens without a visible title. Screen readers announce it. */
export function VisuallyHiddenHeading({ children }: { children: ReactNode }) {
  return <Heading className={styles.spoken}>{children}</Heading>;
}
