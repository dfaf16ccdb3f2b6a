import type { ReactNode } from 'react';
import styles from './FeeRow.module.css';

/** What something costs, on a line of a card or a question. */
export const FeeRow = ({ label, children }: { label: string; children: ReactNode }) => (
  <p className={styles.fee}>
    {label}
    <strong>{children}</strong>
  </p>
);
