import type { ReactNode } from 'react';
import styles from './DetailRow.module.css';

/** A question with its control at the end of the line. */
export const DetailRow = ({ label, children }: { label: string; children: ReactNode }) => (
  <div className={styles.row}>
    <span>{label}</span>
    {children}
  </div>
);
