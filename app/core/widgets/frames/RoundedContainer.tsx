import clsx from 'clsx';
import type { HTMLAttributes } from 'react';
import styles from './RoundedContainer.module.css';

/** A white card. */
export function RoundedContainer({ className, ...card }: HTMLAttributes<HTMLDivElement>) {
  return <div {...card} className={clsx(styles.card, className)} />;
}
