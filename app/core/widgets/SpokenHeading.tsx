import type { ReactNode } from 'react';
import { Heading } from '../navigation/Heading.tsx';
import styles from './SpokenOnly.module.css';

/** Visually hidden heading for screens without a visible title. Screen readers announce it. */
export function SpokenHeading({ children }: { children: ReactNode }) {
  return <Heading className={styles.spoken}>{children}</Heading>;
}
