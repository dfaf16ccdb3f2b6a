import clsx from 'clsx';
import type { ComponentProps } from 'react';
import styles from './RoundedContainer.module.css';

/** A white surface with rounded corners. */
export function RoundedContainer({ className, ...card }: ComponentProps<'div'>) {
  return <div {...card} className={clsx(styles.card, className)} />;
}
