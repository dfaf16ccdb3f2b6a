import type { ReactNode } from 'react';
import styles from './FeeRow.module.css';

/** A price with its label, as a row of a card or dialog. */
export const FeeRow = ({ label, children }: { label: string; children: ReactNode }) => (
  <p className={styles.fee}>
    {label}
    <strong>{children}</strong>
  </p>
);
