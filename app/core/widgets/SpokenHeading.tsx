import type { ReactNode } from 'react';
import { Heading } from '../navigation/Heading.tsx';
import styles from './SpokenOnly.module.css';

/** Names a screen that has no room for a title, or needs none for those who see it. */
export function SpokenHeading({ children }: { children: ReactNode }) {
  return <Heading className={styles.spoken}>{children}</Heading>;
}
