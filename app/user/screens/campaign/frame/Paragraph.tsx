import type { ReactNode } from 'react';
import styles from './Paragraph.module.css';

/** A longer text in the advertiser's own words and lines. */
export const Paragraph = ({ children }: { children: ReactNode }) => (
  <p className={styles.text} dir="auto">
    {children}
  </p>
);
