import clsx from 'clsx';
import styles from './Spinner.module.css';

/** Loading spinner with the height and color of the surrounding text. */
export function Spinner({ className }: { className?: string }) {
  return <span className={clsx(styles.spinner, className)} />;
}
