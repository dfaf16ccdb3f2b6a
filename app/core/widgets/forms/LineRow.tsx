import type { ReactNode } from 'react';
import { OwnCard } from '../frames/Card.tsx';
import styles from './LineRow.module.css';

interface Props {
  label: string;
  /** In small letters below the label. */
  note?: string | undefined;
  children: ReactNode;
}

/** A label with its control at the end of the line: a counter, a drop-down. */
export const LineRow = ({ label, note, children }: Props) => (
  <OwnCard className={styles.card}>
    <div className={styles.row}>
      <p>
        {label}
        {note && <small>{note}</small>}
      </p>
      {children}
    </div>
  </OwnCard>
);
