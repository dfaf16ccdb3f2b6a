import clsx from 'clsx';
import type { ButtonHTMLAttributes } from 'react';
import styles from './RoundedContainer.module.css';

/**
 * The main button of a `RoundedContainer`. A tap anywhere on the card activates it, except on the card's other buttons.
 */
export function CardButton({ className, ...button }: ButtonHTMLAttributes<HTMLButtonElement>) {
  return <button type="button" {...button} className={clsx(styles.button, className)} />;
}
