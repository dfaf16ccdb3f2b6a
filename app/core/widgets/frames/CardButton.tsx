import clsx from 'clsx';
import type { ButtonHTMLAttributes } from 'react';
import styles from './RoundedContainer.module.css';

/** What a `RoundedContainer` is there for: a tap anywhere on the card counts, but for its other buttons. */
export function CardButton({ className, ...button }: ButtonHTMLAttributes<HTMLButtonElement>) {
  return <button type="button" {...button} className={clsx(styles.button, className)} />;
}
